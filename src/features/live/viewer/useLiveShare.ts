/*
 * Turns a share request from the page into a mini program card, a QR poster or an app link.
 * executeLiveShare is the way in: it runs share through useBusy and hands failures to
 * reportFailure. A card requested before the WeChat login is kept in pendingCard, and
 * sharePendingCard sends it when called after the sign-in.
 */
import { ref, type Ref } from 'vue'
import { openWechatBind } from '@/common/request/bindPrompts'
import { useBusy } from '@/composables/useBusy'
import type { LivePosterOptions } from '@/features/sharing/miniProgram/liveMpQrPosterShare'
import { shareLiveStreamingMiniProgram, type LiveShare } from '@/features/sharing/miniProgram/liveStreamingMpShare'
import { defaultLiveCoverUrl } from '@/features/sharing/share/defaultPictures'
import { toOssThumbnailUrl } from '@/features/sharing/uploads/thumbnail'
import { DeviceError } from '@/platform/device/DeviceError'
import { confirm, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { firstText, type LooseRecord } from '@/utils/loose'
import { shareLiveAppLink } from '@/features/live/room/appLinkShare'
import { log } from '@/features/live/room/log'
import { isWechatLoggedIn } from '@/features/live/room/viewer'
import type { LiveEntry } from './shellQuery'

export interface PosterMaker {
  shareLivePoster(options: LivePosterOptions): Promise<unknown>
}

function reportFailure(error: unknown) {
  log.warn('executeLiveShare', error)
  // Backing out of a share arrives as an error too; it is logged, but shows no failure toast.
  const changedMind = error instanceof DeviceError && error.cancelled
  if (!changedMind) toast('分享失败')
}

/** Carries out what the viewer has chosen in the page's share picker, one share at a time. */
export function useLiveShare(entry: LiveEntry, poster: Ref<PosterMaker | undefined>) {
  const posterShown = ref(false)
  const sharing = useBusy()
  /** A card that waits for the WeChat authorisation. */
  let pendingCard: LiveShare | undefined

  async function shareCard(card: LiveShare) {
    if (isWechatLoggedIn()) return shareLiveStreamingMiniProgram(card)
    const agreed = await confirm({ title: '提示', content: '分享小程序需要先完成微信授权', confirmText: '去授权' })
    // Stored before the binding opens, because the sign-in may ask for the card before
    // openWechatBind has resolved. Declining also clears a card left from an earlier request.
    pendingCard = agreed ? card : undefined
    if (agreed) await openWechatBind(entry.selfPath)
  }

  async function share(request: LooseRecord) {
    // The id in the request comes first; the one from the link fills in when it is missing.
    const bindLiveId = firstText(request.bind_live_id, entry.bindId)
    const sharerId = firstText(useUserStore().userId, storage.get('userinfo')?.id)
    if (!bindLiveId) return toast('缺少直播信息')
    if (!sharerId) return toast('请先登录')

    const live = { bindLiveId, sharerId, title: firstText(request.title, '直播间'), coverUrl: firstText(request.cover) }
    // Whatever is not exactly 'other' counts as 'wechat', a missing channel included.
    const channel = request.channel === 'other' ? 'other' : 'wechat'
    const kind = firstText(request.link_kind)
    if (kind === 'miniProgram') {
      await shareCard(live)
    } else if (kind === 'miniProgramQr') {
      // The default cover is put in before the thumbnail step, and for the poster only: cards and
      // links get the cover as requested, even when it is empty.
      const coverUrl = toOssThumbnailUrl(live.coverUrl || defaultLiveCoverUrl)
      await poster.value?.shareLivePoster({ ...live, coverUrl, shareChannel: channel })
    } else if (kind === 'link' || kind === 'link2') {
      await shareLiveAppLink({ ...live, kind, channel, campPeriod: firstText(storage.get('live_campPeriod')) })
    }
  }

  const executeLiveShare = (request: LooseRecord) => sharing.run(() => share(request).catch(reportFailure))

  /** For after a sign-in; tells whether a card was waiting for it. */
  function sharePendingCard() {
    const card = pendingCard
    // Taken out before the share begins, so that a second sign-in event cannot send the same card
    // again.
    pendingCard = undefined
    // Not awaited, since the caller needs the answer at once; a failure therefore has to be caught
    // here.
    if (card) shareLiveStreamingMiniProgram(card).catch(reportFailure)
    return card !== undefined
  }

  return { posterShown, executeLiveShare, sharePendingCard }
}
