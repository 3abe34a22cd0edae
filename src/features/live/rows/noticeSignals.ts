/*
 * Chooses what the live page is told, in place of a chat line, when a notice of a given sub-type
 * arrives. The small builders shape the payload: one copies the whole signal and lifts its live
 * id, the red packet and coupon builders add their own id on top of that, and the last two keep a
 * few fields only. The switch then wraps the result under the one field name that tells the page
 * what happened.
 */
import type { Id } from '@/api/types/common'
import type { LiveNoticeSignal, LiveRowSignals } from '@/api/types/liveChat'

/**
 * Lets 0 and an empty string through as ids, since only the type is tested; null, objects and
 * missing fields become undefined.
 */
const asId = (value: unknown): Id | undefined =>
  typeof value === 'string' || typeof value === 'number' ? value : undefined

const activity = (signal: LiveNoticeSignal) => ({ ...signal, live_id: asId(signal.payload.live_id) })

function redPacket(signal: LiveNoticeSignal) {
  const { red_packet_id, packet_id, id } = signal.payload
  // The first field that is neither null nor undefined wins, so { id: 3 } alone gives 3. An
  // unusable value such as an object still ends the chain and gives undefined.
  return { ...activity(signal), red_packet_id: asId(red_packet_id ?? packet_id ?? id) }
}

function coupon(signal: LiveNoticeSignal) {
  const { live_coupon_id, liveCouponId, coupon_id, id } = signal.payload
  return { ...activity(signal), live_coupon_id: asId(live_coupon_id ?? liveCouponId ?? coupon_id ?? id) }
}

/**
 * A sold_count of null reads as 0, while a missing one stays undefined.
 */
const hotSales = ({ msgKey, payload }: LiveNoticeSignal) => ({
  msgKey,
  sold_count: payload.sold_count === null ? 0 : asId(payload.sold_count),
  live_quote_id: asId(payload.live_quote_id),
})

const listRefresh = ({ msgKey }: LiveNoticeSignal, refreshPackage: boolean) => ({
  liveQuoteListRefresh: { msgKey, refreshLive: true, refreshPackage },
})

/** The signal of a notice that never shows in the chat; undefined for every other sub-type. */
export function signalOfNotice(
  subType: string,
  signal: LiveNoticeSignal,
  managerView: boolean,
): LiveRowSignals | undefined {
  switch (subType) {
    case 'pin_comment_pin':
      return { livePinCommentPin: activity(signal) }
    case 'pin_comment_unpin':
      return { livePinCommentUnpin: activity(signal) }

    case 'live_activity_screen_change':
      return { liveActivityScreenChange: activity(signal) }
    case 'lottery_end':
    case 'live_coupon_stop':
    case 'live_coupon_end':
    case 'live_red_packet_end':
      return { liveActivityEndSignal: activity(signal) }
    case 'lottery':
    case 'live_lottery':
    case 'lottery_start':
      return { liveLotteryEnabled: activity(signal) }
    case 'live_coupon_issue':
      return { liveCouponIssue: coupon(signal) }
    case 'live_red_packet':
      return { liveRedPacketEnabled: redPacket(signal) }
    case 'live_red_packet_draw':
      return { liveRedPacketDraw: redPacket(signal) }
    case 'live_red_packet_finish':
      return { liveRedPacketFinish: redPacket(signal) }

    case 'quote_up_screen':
    case 'product_up_screen':
      return { liveProductOnScreen: signal }
    case 'quote_up_screen_price':
      return { liveProductOnScreenPriceUpdate: signal }
    case 'quote_down_screen':
    case 'product_down_screen':
      return { liveProductOffScreen: signal }
    case 'quote_hot':
    case 'product_hot':
      return { liveProductHotUpdate: hotSales(signal) }
    case 'quote_add':
    case 'quote_remove':
      return listRefresh(signal, managerView)
    case 'quote_online':
    case 'quote_offline':
    case 'quote_set_top':
    case 'quote_price_change':
    case 'product_online':
    case 'product_offline':
      return listRefresh(signal, false)

    case 'live_member_out':
      // An empty object is still truthy, which sets this notice apart from the undefined of
      // unknown sub-types.
      return {}
    default:
      return undefined
  }
}
