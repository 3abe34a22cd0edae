/*
 * Runs the prize draws of a live room and lists what a viewer has won there. Starting a marketing
 * activity creates a lottery row under the same id, and viewers' draws are stored against that id.
 * Remaining turns are not stored but counted from the draw rows, so inserting a draw is what uses
 * one up. Claiming a won coupon marks the draw and then grants the coupon.
 */
import { sameId } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { on } from '../../core/rest'
import type { User } from '../../seed/account/users'
import { liveCoupons, lotteries, marketingCoupons, redPackets } from '../../seed/live/liveActivities'
import { managedRoomOf } from '../../seed/live/liveAudience'
import {
  COUPON_PRIZE,
  draws,
  DRAWS_PER_USER,
  LOTTERY_RULES,
  marketingActivities,
  PRIZES,
  type Draw,
} from '../../seed/live/liveLotteries'
import { liveRoomOf } from '../../seed/live/liveRooms'
import { grantCoupon } from '../../seed/shop/coupons'
import { now } from '../../seed/time'
import { postLiveNotice } from './liveControls'

const WON_COUPON = 71

const drawsOf = (user: User, activityId: unknown) =>
  draws().rows.filter((draw) => draw.user_id === user.id && sameId(draw.activity_id, activityId))

const remainingOf = (user: User, activityId: unknown) => DRAWS_PER_USER - drawsOf(user, activityId).length

/**
 * A draw without a prize is reported as is_win false with prize_id 0; otherwise the prize's own
 * fields are spread into the record.
 */
const drawRecord = ({ id, activity_id, prize, claimed, date_created }: Draw) => ({
  id,
  activity_id,
  claimed,
  date_created,
  is_win: prize !== undefined,
  ...(prize ?? { prize_id: 0 }),
})

on('getMarketingActivityList', ({ params }) =>
  marketingActivities().rows.filter(({ pharmacy_id }) => sameId(pharmacy_id, params.pharmacy_id)),
)

on('postMarketingActivityDraw', ({ params, user }) => {
  const room = managedRoomOf(params.live_id, user)
  const activity = marketingActivities().get(params.id)
  // Only an ended activity is turned away, so starting one that is already ongoing resets its
  // start time and replaces its lottery.
  if (activity.status === 'ended') refuse('活动已结束')

  // Object.assign changes the stored activity itself and returns it, which is where id and name
  // come from.
  const { id, name } = Object.assign(activity, { status: 'ongoing', start_time: now() })
  // Removing first keeps one lottery per activity id when the activity is started again.
  lotteries().remove(id)
  lotteries().rows.push({ id, name, live_id: room.id, status: 'ongoing', date_created: now() })
  postLiveNotice(room.id, 'lottery_start', { lottery_id: id })
})

on('getMarketingActivityDetail', ({ params: { id }, user }) => ({
  activity: marketingActivities().find(id) ?? { name: lotteries().get(id).name, rule: LOTTERY_RULES },
  slots: PRIZES,
  remaining: remainingOf(user, id),
}))

on('postMarketingActivityUserDraw', ({ params, user }) => {
  const lottery = lotteries().find(params.id)
  // The optional chaining lets an unknown id fail this test too, so lottery is defined below.
  if (lottery?.status !== 'ongoing') refuse('活动不在进行中')
  if (remainingOf(user, lottery.id) <= 0) refuse('抽奖次数已用完')

  // The prize is worked out before the row is inserted, so this draw is not yet counted: with 0
  // earlier draws the user gets COUPON_PRIZE, with 1 or more nothing.
  const draw = draws().insert({
    user_id: user.id,
    activity_id: lottery.id,
    live_id: lottery.live_id,
    claimed: false,
    date_created: now(),
    prize: drawsOf(user, lottery.id).length === 0 ? COUPON_PRIZE : undefined,
  })
  // Counted after the insert, so the answer already includes this draw.
  return { ...drawRecord(draw), remaining: remainingOf(user, lottery.id) }
})

on('getMarketingActivityRecords', ({ params, user }) => drawsOf(user, params.id).map(drawRecord).reverse())

// Merges three sources into one list, told apart by type. Lottery draws without a prize are left
// out, as are red packets this user did not win.
on('getMarketingUserPrizes', ({ params, user }) => {
  const isHere = ({ live_id }: { live_id: number }) => live_id === liveRoomOf(params.live_id).id

  const drawn = draws()
    .rows.filter((draw) => isHere(draw) && draw.user_id === user.id && draw.prize)
    .map((draw) => ({ ...drawRecord(draw), type: 'lottery' }))
  const packets = redPackets()
    .rows.filter(isHere)
    .flatMap(({ id, winners, issued_at }) => {
      const won = winners.find(({ userId }) => userId === user.id)
      return won
        ? { id, type: 'red_packet', red_packet_amount: won.amount, claimed: won.withdrawn, grant_time: issued_at }
        : []
    })
  const coupons = liveCoupons()
    .rows.filter((coupon) => isHere(coupon) && coupon.claimants.has(user.id))
    .map(({ id, coupon_name, sent_at }) => ({ id, type: 'coupon', coupon_name, claimed: true, grant_time: sent_at }))

  return [...drawn.reverse(), ...packets, ...coupons]
})

on('postMarketingRecordClaim', ({ params, user }) => {
  // Takes the first unclaimed coupon prize. Once its claimed flag is set, a repeated request no
  // longer finds that draw.
  const draw = drawsOf(user, params.id).find(({ prize, claimed }) => prize?.prize_type === 'coupon' && !claimed)
  if (!draw) refuse('没有可领取的奖品')
  draw.claimed = true
  grantCoupon(user.id, marketingCoupons().get(WON_COUPON))
})
