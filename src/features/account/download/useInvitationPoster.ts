/*
 * Makes the invitation poster in a modal on the page and, for targets other than WeChat, passes
 * the finished picture on to the system's share sheet. `make` creates the link, fills `data` and
 * opens the modal; `onReady` takes the picture later. The two are joined by `isForSystemSheet`,
 * which a timer lowers if the picture is late.
 */
import { nextTick, reactive, ref, type Ref } from 'vue'
import { settings } from '@/common/settings'
import { useGlobal } from '@/composables/useGlobal'
import { usePageTimer } from '@/composables/usePageTimer'
import type QrModal from '@/features/sharing/share/components/QrModal.vue'
import { defaultSharePicture } from '@/features/sharing/share/defaultPictures'
import { cropImg } from '@/features/sharing/share/poster/cropImg'
import { COVER_SIZE, type PosterData } from '@/features/sharing/share/poster/description'
import { systemShareImage, type ShareChannel } from '@/features/sharing/share/systemShare'
import { hideLoading, showLoading, toast } from '@/platform/feedback'
import { ignoreApiError } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import type { DownloadChannel } from './channels'
import { createDownloadLink } from './downloadLink'

/** A poster that takes longer stays open, so that no system sheet springs up out of nowhere. */
const HAND_OVER_WITHIN_MS = 6300

const log = createLogger('appDownload')

/** For a page that holds a `CropCanvas` and a `QrModal`. */
export function useInvitationPoster(modal: Ref<InstanceType<typeof QrModal> | undefined>) {
  const owner = useGlobal()
  const timers = usePageTimer()
  const data = ref<PosterData>()
  let isForSystemSheet = false

  // A poster without its cover is better than none, so a failed crop gives an empty cover.
  const prepareCover = () =>
    cropImg(defaultSharePicture, COVER_SIZE.width, COVER_SIZE.height, owner).catch((error: unknown) => {
      log.warn('the poster goes without its cover', error)
      return ''
    })

  function giveUpHandOver() {
    // From now on `onReady` returns at once, and the modal stays open for the user to share from.
    isForSystemSheet = false
    log.warn('海报图片生成超时，请手动保存分享')
  }

  async function make(channel: DownloadChannel, target: ShareChannel) {
    // A timer left from the previous poster would lower the flag of this one.
    timers.clear()
    showLoading('生成中...')
    const qrUrl = await createDownloadLink(channel).catch((error: unknown) => {
      toast('生成失败')
      return ignoreApiError(error)
    })
    if (!qrUrl) return hideLoading()

    data.value = { cover: await prepareCover(), name: `${settings.appName} · ${channel.name}下载`, qrUrl }
    // Lets Vue render the new data before the modal opens.
    await nextTick()
    // The modal can be missing, for instance when the page was closed during the requests.
    if (!modal.value) return hideLoading()
    modal.value.open(true)
    isForSystemSheet = target === 'other'
    if (isForSystemSheet) timers.after(HAND_OVER_WITHIN_MS, giveUpHandOver)
  }

  function onReady(picture: string) {
    // For WeChat, or after the time limit, the picture stays in the modal.
    if (!isForSystemSheet) return
    timers.clear()
    modal.value?.close()
    // After the poster's own toast, which would replace a refusal.
    void nextTick(() => systemShareImage(picture))
  }

  return reactive({ data, make, onReady })
}
