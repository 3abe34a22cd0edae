import type { Fen } from '@/utils/money'
import type { Id } from './common'

/** The activities that run in a live. 0 stands for none. */
export interface OngoingMarketing {
  redpacket_id?: Id
  live_coupon_id?: Id
  lottery_id?: Id
}

interface LiveActivity {
  id: Id
  status: string
  /** The seconds that a viewer must have watched to take part. */
  watch_threshold?: number
}

export interface LiveLottery extends LiveActivity {
  activity: { id: Id; name?: string }
  date_created?: string
}

export interface LiveRedPacket extends LiveActivity {
  name?: string
  /** The whole pot. */
  amount?: Fen
  draw_type?: 'auto' | 'manual'
  issued_at?: string
  /** The seconds from the issue to an automatic draw. */
  auto_draw_countdown?: number
  is_claimed?: boolean
}

/** A red packet, and how the viewer fared in it. */
export interface LiveRedPacketResult {
  live_red_packet: LiveRedPacket
  is_participated: boolean
  is_win: boolean
  /** The viewer's share. */
  amount: Fen
  withdrawn: boolean
}

export interface LuckRankRow {
  rank: number
  nickname: string
  avatar?: string
  amount: Fen
}

export interface MarketingCoupon {
  id: Id
  name: string
  type: string
}

/** The issue of a marketing coupon in one live. */
export interface LiveCoupon extends LiveActivity {
  marketing_coupon_id: Id
  coupon_name?: string
  sent_at?: string
  is_claimed?: boolean
}

export interface LiveCouponClaim {
  live_coupon_id: Id
  marketing_coupon_id: Id
  /** The viewer's own copy. */
  coupon_id?: Id
}
