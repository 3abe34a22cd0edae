/*
 * Routes a tap on an activity card to the popup or gate for its type. Login is required first,
 * then enough watch time; a lottery leaves the latter to its own gate, while red packets and
 * coupons are checked here.
 */
import type { Id } from '@/api/types/common'
import { asNumber, firstText } from '@/utils/loose'
import { toast } from '../../shared/feedback'
import type { LivePlayerPage } from './createLivePlayerPage'

export type ActivityType = 'lottery' | 'red_packet' | 'coupon'

export interface ActivityCardTap {
  type: ActivityType
  item: { id: string; watchThreshold?: number }
}

interface ActivityPopups {
  openLiveRedPacketPopupWithDetail(options: { packetId: Id; skipSideEntry: boolean }): unknown
  openLiveCouponPopup(options: { couponId: Id; skipSideEntry: boolean }): unknown
}

type CardContext = Pick<LivePlayerPage, 'requireViewerWechatLogin' | 'watchGate' | 'lotteryGate'>

/** Opens what a card of the activity list stands for. */
export function routeActivityCard(page: CardContext, popups: ActivityPopups, card: ActivityCardTap) {
  const { type, item } = card
  if (!page.requireViewerWechatLogin()) return

  if (type === 'lottery') {
    // A lottery card without an id does nothing.
    if (firstText(item.id)) page.lotteryGate.openLotteryWithWatchGate(item.id)
    return
  }

  const threshold = asNumber(item.watchThreshold)
  // The toast names the full threshold, not the rest: with 90 required and 60 watched it still
  // says 90.
  if (!page.watchGate.isMet(threshold)) toast(`需观看满${threshold}秒`)
  else if (type === 'coupon') popups.openLiveCouponPopup({ couponId: item.id, skipSideEntry: true })
  else popups.openLiveRedPacketPopupWithDetail({ packetId: item.id, skipSideEntry: true })
}
