/*
 * Seeds what a live can hand out: a red packet, a coupon and a lottery, each in a table of its own
 * and each starting from the common `SEEDED` fields. The live coupon takes its name from the
 * marketing coupon that it points to. Winners are kept inside the red packet's row, and
 * `otherWinners` supplies invented ones to stand beside them.
 */
import type { LiveCoupon, LiveLottery, LiveRedPacket } from '@/api/types/liveMarketing'
import type { Fen } from '@/utils/money'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import type { CouponTerms } from '../shop/coupons'
import { minutesAgo } from '../time'
import { LiveId } from './liveRooms'

interface InRoom {
  id: number
  live_id: number
}

export interface Winner {
  userId?: number
  nickname: string
  avatar?: string
  amount: Fen
  withdrawn?: boolean
}

export interface RedPacketRow extends Omit<LiveRedPacket, 'id'>, InRoom {
  status: 'issued' | 'drawn' | 'finished'
  /** Pays out by itself, without a confirmation in WeChat. */
  old_version: boolean
  /**
   * User ids in a set, so a user who joins twice is still counted once.
   */
  participants: Set<number>
  winners: Winner[]
}

export interface LiveCouponRow extends Omit<LiveCoupon, 'id'>, InRoom {
  status: 'sent' | 'ended'
  claimants: Set<number>
}

export interface LotteryRow extends Omit<LiveLottery, 'id' | 'activity'>, InRoom {
  status: 'ongoing' | 'ended'
  name: string
}

// At first, activities run in one live only. The controls issue them in the others.
const SEEDED = { id: 1, live_id: LiveId.festive, watch_threshold: 0 }

export const redPackets = defineTable((): RedPacketRow[] => [
  {
    ...SEEDED,
    name: '会员日红包',
    status: 'issued',
    amount: 10_000,
    issued_at: minutesAgo(5),
    draw_type: 'manual',
    auto_draw_countdown: 0,
    old_version: false,
    participants: new Set(),
    winners: [],
  },
])

/**
 * The factory reads `marketingCoupons`, a constant declared further down, so it must not run
 * before the whole module has loaded.
 */
export const liveCoupons = defineTable((): LiveCouponRow[] => {
  const { id: marketing_coupon_id, name: coupon_name } = marketingCoupons().get(71)
  return [
    { ...SEEDED, marketing_coupon_id, coupon_name, status: 'sent', sent_at: minutesAgo(10), claimants: new Set() },
  ]
})

export const lotteries = defineTable((): LotteryRow[] => [
  { ...SEEDED, name: '会员日抽好礼', status: 'ongoing', date_created: minutesAgo(15) },
])

/**
 * Money is in fen: 2000 off from 9900 is 20 yuan off from 99. A discount is in thousandths of the
 * price, so 850 is 8.5折.
 */
export const marketingCoupons = defineTable<CouponTerms & { id: number }>(() => [
  { id: 71, name: '直播专享满99减20', type: 'full_reduction', value: 2000, threshold: 9900 },
  { id: 72, name: '家用器械8.5折券', type: 'discount', value: 850, threshold: 0 },
  { id: 73, name: '到店免费测血糖', type: 'verification', value: 0, threshold: 0 },
])

/**
 * Holds 25 names. `otherWinners` drops the first `taken` and counts places from 0 again, so
 * amounts fall from 666 by 26 a place to 42 at place 24; a list longer than 26 would go below
 * zero.
 */
const AUDIENCE =
  `桂花飘香 老周爱下棋 平安是福 西湖晨练人 知足常乐 张阿姨 海阔天空 静待花开 钱塘老徐 幸福一家人 春暖花开 太极刘师傅 岁月静好
  乐乐奶奶 一壶龙井 云淡风轻 退休的孙老师 花好月圆 运河边的老马 笑口常开 糖糖外婆 清风徐来 梅兰竹菊 夕阳正红 健康是金`.split(
    /\s+/,
  )

/** The rest of the audience, who fill the ranking up to 25 winners. */
export const otherWinners = (taken: number): Winner[] =>
  AUDIENCE.slice(taken).map((nickname, place) => ({
    nickname,
    avatar: place % 4 === 3 ? undefined : picture('avatar', nickname),
    amount: 666 - place * 26,
  }))
