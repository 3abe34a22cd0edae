import { computed } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { usePageShow } from '@/composables/usePageShow'
import { log } from '@/features/live/room/log'
import { shareLivePoster } from '@/features/sharing/miniProgram/liveMpQrPosterShare'
import {
  liveShareMenuItems,
  shareLiveStreamingMiniProgram,
  type LiveShare,
} from '@/features/sharing/miniProgram/liveStreamingMpShare'
import { defaultLiveCoverUrl } from '@/features/sharing/share/defaultPictures'
import type { PosterHost } from '@/features/sharing/share/poster/stage'
import type { ShareChannel } from '@/features/sharing/share/systemShare'
import { toOssThumbnailUrl } from '@/features/sharing/uploads/thumbnail'
import { DeviceError } from '@/platform/device/DeviceError'
import { chooseAction, toast } from '@/platform/feedback'
import { userHasLeft } from '@/platform/whileHere'
import { useUserStore } from '@/store/user'
import { firstText } from '@/utils/loose'
import { shareLiveAppLink, type LiveInvitation } from './appLinkShare'

export interface SharedLive {
  bindLiveId: string
  title: string
  coverUrl: string
  campPeriod: string
  channel: ShareChannel
}

interface LiveShareOptions {
  /** Replaces the default, which sends the mini-program card at once. */
  shareCard?: (card: LiveShare) => Promise<unknown>
  /** A link that fails is only logged. */
  quietLinkFailure?: boolean
  /** Makes a share code; the action sheet offers one where this is given. */
  makeCode?: (live: LiveInvitation) => void
}

/** In the order of `liveShareMenuItems`. */
const KINDS = ['link', 'link2', 'miniProgram', 'miniProgramQr']
const SHARE_CODE = 'APP看课口令'

const logFailure = (error: unknown) => log.warn('executeLiveShare', error)
const ownId = () => firstText(useUserStore().userId)

export function reportShareFailure(error: unknown) {
  if (userHasLeft(error)) return
  logFailure(error)
  const changedMind = error instanceof DeviceError && error.cancelled
  if (!changedMind) toast('分享失败')
}

/** Tells the user what is missing, if anything is. */
export function canShareLive(bindLiveId: string) {
  if (!bindLiveId) toast('缺少直播信息')
  else if (!ownId()) toast('请先登录')
  else return true
  return false
}

/** The four ways of sharing a live, one share at a time. */
export function useLiveShare(poster: PosterHost, options: LiveShareOptions = {}) {
  const { shareCard = shareLiveStreamingMiniProgram, quietLinkFailure, makeCode } = options
  const posterShown = computed(() => poster.value?.stage.showPoster.value ?? false)
  const sharing = useBusy()
  let stopWaiting: (() => void) | undefined

  // WeChat never answers when the user stays there, so coming back to the page ends the wait too.
  const untilBack = () => new Promise<void>((resolve) => (stopWaiting = resolve))
  usePageShow(() => stopWaiting?.())

  async function send(kind: string | undefined, { channel, campPeriod, ...shared }: SharedLive) {
    if (!canShareLive(shared.bindLiveId)) return
    const live = { ...shared, sharerId: ownId(), title: firstText(shared.title, '直播间') }

    if (kind === 'miniProgram') {
      await shareCard(live)
    } else if (kind === 'miniProgramQr' && poster.value) {
      const coverUrl = toOssThumbnailUrl(live.coverUrl || defaultLiveCoverUrl)
      await shareLivePoster({ ...live, coverUrl, shareChannel: channel }, poster.value.stage)
    } else if (kind === 'link' || kind === 'link2') {
      const link = { ...live, kind, channel, campPeriod } as const
      await shareLiveAppLink(link).catch(quietLinkFailure ? logFailure : reportShareFailure)
    }
  }

  const share = (kind: string | undefined, live: SharedLive) =>
    sharing.run(() => Promise.race([send(kind, live).catch(reportShareFailure), untilBack()]))

  /** Offers the ways in an action sheet. */
  async function chooseAndShare(live: SharedLive) {
    const item = await chooseAction(makeCode ? [...liveShareMenuItems, SHARE_CODE] : liveShareMenuItems)
    if (item && item !== SHARE_CODE) await share(KINDS[liveShareMenuItems.indexOf(item)], live)
    else if (item && canShareLive(live.bindLiveId)) makeCode?.({ ...live, sharerId: ownId() })
  }

  return { posterShown, share, chooseAndShare }
}
