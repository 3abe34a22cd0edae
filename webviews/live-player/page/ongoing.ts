import { asNumber, type LooseRecord } from '@/utils/loose'
import { liveAppRequest } from '../bridge'
import { pickApiPayload } from './answers'
import type { LivePlayerPage } from './createLivePlayerPage'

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

/** The notices that put an activity on the ribbon, or take it off, without asking the server. */
const NOTICES = ['liveCouponIssue', 'liveRedPacketEnabled', 'liveRedPacketFinish', 'liveLotteryEnabled'] as const

/** Returns the query for the running activities. An answer that a notice has overtaken would undo it, so it asks again. */
export function createOngoingQuery({ room, events }: Pick<LivePlayerPage, 'room' | 'events'>) {
  let noticeCount = 0
  events.on('chatRow', (row, replace) => {
    if (!replace && NOTICES.some((notice) => row[notice])) noticeCount++
  })

  return async function fetchOngoing(): Promise<MarketingOngoingIds> {
    const countBefore = noticeCount
    const answer = await liveAppRequest('getMarketingOngoing', { live_id: room.liveId, noMessage: true })
    return noticeCount === countBefore ? parseOngoingMarketingResponse(answer) : fetchOngoing()
  }
}
