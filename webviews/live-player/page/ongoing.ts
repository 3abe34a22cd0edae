import { asNumber, type LooseRecord } from '@/utils/loose'
import { liveAppRequest } from '../bridge'
import { pickApiPayload } from './answers'

/** The activities that run in the room. An id is empty when there is none of its kind. */
export interface MarketingOngoingIds {
  couponId: string
  lotteryId: string
  redPacketId: string
}

function pickOngoingMarketingId(...candidates: unknown[]) {
  const id = candidates.map((candidate) => asNumber(candidate)).find((value) => value > 0)
  return id ? String(Math.trunc(id)) : ''
}

export const pickLotteryId = (record: LooseRecord) =>
  pickOngoingMarketingId(record.lottery_id, record.lotteryId, record.activity_id)

export function parseOngoingMarketingResponse(answer: unknown): MarketingOngoingIds {
  const record = pickApiPayload(answer)
  return {
    couponId: pickOngoingMarketingId(record.live_coupon_id, record.liveCouponId, record.coupon_id, record.couponId),
    lotteryId: pickLotteryId(record),
    redPacketId: pickOngoingMarketingId(record.redpacket_id, record.red_packet_id, record.redPacketId),
  }
}

export const fetchOngoing = async (live_id: string) =>
  parseOngoingMarketingResponse(await liveAppRequest('getMarketingOngoing', { live_id, noMessage: true }))
