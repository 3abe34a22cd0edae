import type { LiveLottery } from '../lottery/liveLottery'
import type { LivePlayerPage } from '../page/createLivePlayerPage'

export interface LiveMarketingContext extends Pick<
  LivePlayerPage,
  'room' | 'clock' | 'events' | 'requireViewerWechatLogin'
> {
  watchGate: Pick<LivePlayerPage['watchGate'], 'secondsLeft' | 'tickWhile'>
  lotteryGate: Pick<LivePlayerPage['lotteryGate'], 'openLotteryWithWatchGate'>
  liveLottery: LiveLottery
  onActivityListRefresh(): unknown
}

export type PopupContext = Pick<LiveMarketingContext, 'room' | 'clock' | 'watchGate' | 'requireViewerWechatLogin'>

/** The red packet and the coupon that the ribbon offers; empty for none. The lottery module holds the lottery. */
export interface SideEntry {
  liveRedPacketId: string
  liveCouponId: string
}
