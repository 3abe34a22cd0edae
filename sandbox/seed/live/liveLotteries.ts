import { defineTable } from '../../core/state'
import { accounts } from '../account/users'
import { PharmacyId } from '../pharmacy/pharmacies'
import { beijingDate, daysAgo } from '../time'
import { LiveId } from './liveRooms'

export interface Prize {
  prize_id: number
  prize_name: string
  prize_type: 'coupon' | 'red_packet' | 'points' | 'gift'
  prize_image: string
  position: number
}

export interface Draw {
  id: number
  user_id: number
  activity_id: number
  live_id: number
  /** None for a draw that won nothing. */
  prize?: Prize
  claimed: boolean
  date_created: string
}

export const ActivityId = { nineGrid: 801, ended: 802 } as const
export const DRAWS_PER_USER = 2
export const LOTTERY_RULES = '每位观众可抽奖 2 次\n优惠券领取后 30 天内有效\n红包可提现至微信零钱'

const prize = (position: number, prize_type: Prize['prize_type'], prize_name: string): Prize => ({
  prize_id: 901 + position,
  prize_name,
  prize_type,
  position,
  prize_image: `/static/images/prize-${prize_type.replace('_', '-')}.svg`,
})

/** What everybody's first draw wins; the second wins nothing. */
export const COUPON_PRIZE = prize(2, 'coupon', '满99减20券')
export const RED_PACKET_PRIZE_FEN = 880
const RED_PACKET_PRIZE = prize(0, 'red_packet', `${RED_PACKET_PRIZE_FEN / 100}元红包`)

/** The grid of every lottery. */
export const PRIZES = [
  RED_PACKET_PRIZE,
  COUPON_PRIZE,
  prize(3, 'gift', '电子血压计'),
  prize(5, 'points', '100积分'),
  prize(7, 'gift', '养生茶礼盒'),
]

/** What a manager can start in a live. A started one is a lottery of the same id. */
export const marketingActivities = defineTable(() =>
  [
    { id: ActivityId.nineGrid, name: '冬至听课抽好礼', status: 'not_started', fromDay: 1, toDay: 7 },
    { id: ActivityId.ended, name: '周末听课抽红包', status: 'ended', fromDay: -9, toDay: -2 },
  ].map(({ fromDay, toDay, ...activity }) => ({
    ...activity,
    type: 'nine_grid',
    pharmacy_id: PharmacyId.live,
    rule: LOTTERY_RULES,
    start_time: `${beijingDate(fromDay)}T09:00:00+08:00`,
    end_time: `${beijingDate(toDay)}T21:00:00+08:00`,
  })),
)

/** The ids lie apart from the red packets', since one endpoint withdraws both. */
export const draws = defineTable((): Draw[] =>
  [RED_PACKET_PRIZE, undefined].map((won, index) => ({
    id: 7001 + index,
    user_id: accounts.customer.id,
    activity_id: ActivityId.ended,
    live_id: LiveId.live,
    prize: won,
    claimed: false,
    date_created: daysAgo(3),
  })),
)
