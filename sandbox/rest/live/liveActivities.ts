/*
 * Gives viewers of a live its lotteries, red packets and coupons, and lets them take part, claim
 * and withdraw. The rows live in shared tables, and their status decides what is allowed: a red
 * packet takes participants while issued, a coupon can be claimed while sent. Participants and
 * claimants are sets of user ids, which are turned into flags for the requesting user before a row
 * is sent. Withdrawals are marked as done when the payment calls back, except for old-version
 * packets.
 */
import { sameId } from '@/utils/loose'
import { paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import type { Table } from '../../core/state'
import { grantCoupon } from '../../seed/shop/coupons'
import { liveCoupons, lotteries, marketingCoupons, redPackets } from '../../seed/live/liveActivities'
import type { LiveCouponRow, LotteryRow, RedPacketRow } from '../../seed/live/liveActivities'
import { draws, RED_PACKET_PRIZE_FEN, type Draw } from '../../seed/live/liveLotteries'
import type { User } from '../../seed/account/users'
import { prepareTransfer } from '../../seed/orders/payments'

const inRoom = <Row extends { id: number; live_id: number }>(table: Table<Row>, liveId: unknown) =>
  table.rows.filter((row) => sameId(row.live_id, liveId))

/**
 * Takes the last row as the newest, which holds as long as tables append. With no matching row the
 * id is 0, so rows 4 and 9 give 9 and an empty list gives 0.
 */
const newestId = (rows: { id: number }[]) => rows.at(-1)?.id ?? 0

on('getMarketingOngoing', ({ params: { live_id } }) => ({
  redpacket_id: newestId(inRoom(redPackets(), live_id).filter(({ status }) => status !== 'finished')),
  live_coupon_id: newestId(inRoom(liveCoupons(), live_id).filter(({ status }) => status === 'sent')),
  lottery_id: newestId(inRoom(lotteries(), live_id).filter(({ status }) => status === 'ongoing')),
}))

// Lotteries

const lotteryRecord = ({ name, ...lottery }: LotteryRow) => ({ ...lottery, activity: { id: lottery.id, name } })

on('getLiveLottery', ({ params }) => inRoom(lotteries(), params.live_id).map(lotteryRecord))

on('getLiveLotteryDetail', ({ params }) => lotteryRecord(lotteries().get(params.activity_id)))

// Red packets

const packetRecord = ({ participants: _, winners: __, old_version: ___, ...packet }: RedPacketRow) => packet

/**
 * Winners are filled in at the draw, so before it a participant has no prize here and the detail
 * below reports is_win false and amount 0.
 */
const prizeOf = (packet: RedPacketRow, user: User) => packet.winners.find(({ userId }) => userId === user.id)

on('getMarketingUserLiveRedPacketList', ({ params, user }) =>
  inRoom(redPackets(), params.live_id).map((packet) => ({
    ...packetRecord(packet),
    is_claimed: packet.participants.has(user.id),
  })),
)

on('getMarketingLiveRedPacketDetail', ({ params, user }) => {
  const packet = redPackets().get(params.id)
  const prize = prizeOf(packet, user)
  return {
    live_red_packet: packetRecord(packet),
    is_participated: packet.participants.has(user.id),
    is_win: prize !== undefined,
    amount: prize?.amount ?? 0,
    withdrawn: prize?.withdrawn ?? false,
  }
})

on('postMarketingLiveRedPacketParticipate', ({ params, user }) => {
  const packet = redPackets().get(params.id)
  // The status comes first: once the packet is drawn, even an earlier participant hears that the
  // draw is over.
  if (packet.status !== 'issued') refuse('红包已开奖，下次早点来')
  if (packet.participants.has(user.id)) refuse('您已参与过该红包')
  packet.participants.add(user.id)
})

on('getLiveRedPacketLuckRank', ({ params }) => {
  const { winners } = redPackets().get(params.id)
  // The rank is simply the position in the list, so winners must already be sorted by amount; the
  // draw does that. The user id is left out of the ranking.
  const ranking = winners.map(({ nickname, avatar, amount }, place) => ({ rank: place + 1, nickname, avatar, amount }))
  return paged(ranking, params)
})

/**
 * The draw must belong to the user and have won a red packet; a draw without a prize fails the
 * same test. claimed turns true only in the callback given to prepareTransfer, so a transfer that
 * is merely prepared can be requested again.
 */
function withdrawLotteryPrize(draw: Draw, user: User) {
  if (draw.user_id !== user.id || draw.prize?.prize_type !== 'red_packet') refuse('没有可提现的红包')
  if (draw.claimed) refuse('该红包已提现')
  return prepareTransfer('抽奖红包', RED_PACKET_PRIZE_FEN, () => (draw.claimed = true))
}

on('postUserRedPacketWithdraw', ({ params, user }) => {
  // One route withdraws both kinds of prize. The id is tried as a lottery draw first, and as a red
  // packet only when no draw has it.
  const draw = draws().find(params.id)
  if (draw) return withdrawLotteryPrize(draw, user)

  const packet = redPackets().get(params.id)
  const prize = prizeOf(packet, user) ?? refuse('没有可提现的红包')
  if (prize.withdrawn) refuse('该红包已提现')

  const payOut = () => (prize.withdrawn = true)
  // A current packet is marked withdrawn by the transfer's callback. An old-version packet has no
  // transfer, so it is marked at once and the caller is told so by the flag.
  if (!packet.old_version) return prepareTransfer('直播红包', prize.amount, payOut)
  payOut()
  return { old_version: true }
})

// Coupons

const couponRecord = ({ claimants, ...coupon }: LiveCouponRow, user: User) => ({
  ...coupon,
  is_claimed: claimants.has(user.id),
})

on('getMallUserLiveCouponList', ({ params, user }) =>
  inRoom(liveCoupons(), params.live_id).map((coupon) => couponRecord(coupon, user)),
)

on('getMallUserLiveCouponResult', ({ params, user }) => couponRecord(liveCoupons().get(params.id), user))

on('postMallUserLiveCouponClaim', ({ params, user }) => {
  const { id, status, claimants, marketing_coupon_id } = liveCoupons().get(params.id)
  if (status !== 'sent') refuse('优惠券已抢完')
  if (claimants.has(user.id)) refuse('您已领取过该优惠券')
  // The claim is recorded in the live coupon's own set, which the check above reads; the grant
  // below creates the user's separate coupon, whose id is returned as coupon_id.
  claimants.add(user.id)
  const granted = grantCoupon(user.id, marketingCoupons().get(marketing_coupon_id))
  return { live_coupon_id: id, marketing_coupon_id, coupon_id: granted.id }
})

on('getMallMarketingCouponDetail', ({ params }) => marketingCoupons().get(params.id))
