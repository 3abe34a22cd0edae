import { nextTick, type ComponentPublicInstance, type Ref } from 'vue'
import { cropImg } from '@/features/sharing/share/poster/cropImg'
import { COVER_SIZE, type PosterData } from '@/features/sharing/share/poster/description'
import { systemShareImage } from '@/features/sharing/share/systemShare'
import { hideLoading, showLoading, toast } from '@/platform/feedback'
import { pollUntil, sleep } from '@/utils/async'
import { createLogger } from '@/utils/logger'
import { readRefValue, writeRefValue } from '@/utils/refValue'
import { getLiveStreamingMiniProgramQrCode, readLiveShare, type LiveShare } from './liveStreamingMpShare'

export interface LivePosterOptions extends LiveShare {
  /** "other" hands the poster to the system's share sheet; anything else leaves it on show. */
  shareChannel?: string
}

type PosterModal = { open(compose: boolean): void; close(): void; posterImageUrl: string } | null | undefined

/** Where the poster is made: the holder of the crop canvas, and the modal that is mounted while `showPoster` is on. */
export interface PosterStage {
  proxy: ComponentPublicInstance
  posterData: Ref<PosterData>
  showPoster: Ref<boolean> | ((shown: boolean) => void)
  qrModalRef: Ref<PosterModal> | (() => PosterModal)
}

const MOUNT_WAIT_MS = 80
const IMAGE_WAIT = { tries: 21, everyMs: 300 }
const log = createLogger('liveMpQrPosterShare')

async function openPosterModal({ qrModalRef }: PosterStage) {
  await nextTick()
  await nextTick()
  if (!readRefValue(qrModalRef)) await sleep(MOUNT_WAIT_MS)
  const modal = readRefValue(qrModalRef)
  if (modal) {
    modal.open(true)
    return true
  }
  log.warn('qrModalRef missing')
  toast('打开海报失败')
  return false
}

async function handToSystem({ qrModalRef }: PosterStage) {
  const modal = () => readRefValue(qrModalRef)
  const image = () => modal()?.posterImageUrl
  const settled = await pollUntil(() => Boolean(image()) || !modal(), IMAGE_WAIT)
  if (!settled) return log.warn('海报图片生成超时，请手动保存分享')

  const path = image()
  if (!path) return
  modal()?.close()
  systemShareImage(path)
}

/** Makes the poster of a live room: its cover, its title and its mini-program code. Never rejects. */
export async function shareLivePoster(options: LivePosterOptions, stage: PosterStage) {
  const { liveId, sharerId, cover, title } = readLiveShare(options)
  if (!liveId || !sharerId) return

  try {
    showLoading('生成中...')
    const qrUrl = await getLiveStreamingMiniProgramQrCode(options)
    // Every answer takes the overlay down.
    showLoading('生成中...')
    const cropped = await cropImg(cover, COVER_SIZE.width, COVER_SIZE.height, stage.proxy)

    stage.posterData.value = { cover: cropped, name: title, qrUrl, qrAsSunCodeImage: true }
    writeRefValue(stage.showPoster, true)
    if (!(await openPosterModal(stage))) writeRefValue(stage.showPoster, false)
    else if (options.shareChannel === 'other') await handToSystem(stage)
  } catch (error) {
    log.error('生成失败', error)
    writeRefValue(stage.showPoster, false)
    toast('生成失败')
  } finally {
    hideLoading()
  }
}
