import { openWechatBind } from '@/common/request/bindPrompts'
import { useOnScreen } from '@/composables/useOnScreen'
import { isWechatLoggedIn } from '@/features/live/room/viewer'
import { reportShareFailure, useLiveShare } from '@/features/live/share/useLiveShare'
import { shareLiveStreamingMiniProgram, type LiveShare } from '@/features/sharing/miniProgram/liveStreamingMpShare'
import type { PosterHost } from '@/features/sharing/share/poster/stage'
import { confirm } from '@/platform/feedback'
import { firstText, type LooseRecord } from '@/utils/loose'
import type { LiveEntry } from './shellQuery'

/** Carries out what the viewer has chosen in the page's share picker. */
export function useViewerShare(entry: LiveEntry, poster: PosterHost) {
  const untilOnScreen = useOnScreen()
  const { posterShown, share } = useLiveShare(poster, { shareCard })
  /** A card that waits for the WeChat authorisation. */
  let pendingCard: LiveShare | undefined

  async function shareCard(card: LiveShare) {
    if (isWechatLoggedIn()) return shareLiveStreamingMiniProgram(card)

    const agreed = await confirm({ title: '提示', content: '分享小程序需要先完成微信授权', confirmText: '去授权' })
    pendingCard = agreed ? card : undefined
    if (agreed) await openWechatBind(entry.selfPath)
  }

  const executeLiveShare = (request: LooseRecord) =>
    share(firstText(request.link_kind), {
      bindLiveId: firstText(request.bind_live_id, entry.bindId),
      title: firstText(request.title),
      coverUrl: firstText(request.cover),
      campPeriod: entry.link.live_campPeriod,
      channel: request.channel === 'other' ? 'other' : 'wechat',
    })

  /** For after a sign-in; tells whether a card was waiting for it. */
  function sharePendingCard() {
    const card = pendingCard
    pendingCard = undefined
    // The sign-in page still covers the room, and a share that begins there would end with it.
    if (card) {
      untilOnScreen()
        .then(() => shareLiveStreamingMiniProgram(card))
        .catch(reportShareFailure)
    }
    return card !== undefined
  }

  return { posterShown, executeLiveShare, sharePendingCard }
}
