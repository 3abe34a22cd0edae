/*
 * Lets a tester run the activities of a live by hand: issue, draw and finish red packets, issue
 * and end coupons, start and end lotteries. Each control changes a row in the shared tables and
 * then posts a notice to the live's room, so viewers who ask again find the new state. A red
 * packet goes from issued to drawn to finished, and it may skip the draw. Packets with a countdown
 * are also drawn by a timer, which shares the draw control with the manual path.
 */
import type { Id } from '@/api/types/common'
import { createTimers } from '@/utils/timers'
import { refuse } from '../../core/answers'
import { ask, control, oneOf } from '../../core/controls'
import { onReset, type Table } from '../../core/state'
import { liveCoupons, lotteries, marketingCoupons, otherWinners, redPackets } from '../../seed/live/liveActivities'
import { marketingActivities } from '../../seed/live/liveLotteries'
import { aLive, LiveId, liveRoomOf } from '../../seed/live/liveRooms'
import { now } from '../../seed/time'
import { users } from '../../seed/account/users'
import { postLiveNotice } from './liveControls'

/**
 * Defaults for the controls below. The input is spread over them, so a caller from code may pass
 * just the fields that differ.
 */
const RED_PACKET = {
  live: LiveId.live as Id,
  name: '冬日暖心红包',
  watch_threshold: 10,
  countdown: 0,
  old_version: false,
}
const COUPON = { live: LiveId.live as Id, marketing_coupon_id: 71, watch_threshold: 0 }
const LOTTERY = { live: LiveId.live as Id, name: '听课抽电子血压计', watch_threshold: 15 }
const POT = 10_000
/**
 * In fen, as the prompt of the draw says: 888 is 8.88 yuan for each participant, whatever their
 * number.
 */
const SHARE = 888

const automaticDraws = createTimers()
// Pending draws go with the state that they belong to; otherwise a timer set before a reset would
// fire after it.
onReset(automaticDraws.clear)

/**
 * An omitted id, or 0, means the last row of the table, so a control can be run without choosing.
 */
const givenOrNewest = <Row extends { id: number }>(table: Table<Row>, id?: Id) => table.get(id || table.rows.at(-1)?.id)

type Activity = { id: number; live_id: number; status: string; name?: string; coupon_name?: string }

/**
 * Builds the choices of a control as pairs of id and label. Coupons carry coupon_name instead of
 * name, hence the fallback. The reversal puts the latest row on top and touches only the mapped
 * copy.
 */
const newestFirst = (table: { rows: Activity[] }, ...statuses: string[]) =>
  table.rows
    .filter(({ status }) => statuses.includes(status))
    .map(
      ({ id, live_id, name, coupon_name }) => [id, `${name ?? coupon_name} in ${liveRoomOf(live_id).title}`] as const,
    )
    .reverse()

export const issueRedPacket = control(
  'live/issue-red-packet',
  'Issue a red packet',
  {
    live: aLive(),
    name: ask('Name', RED_PACKET.name),
    watch_threshold: ask('Seconds to watch first', RED_PACKET.watch_threshold),
    countdown: ask('Seconds to the draw (0: by hand)', 0),
    old_version: ask('Paid out without a confirmation in WeChat', false),
  },
  (input: Partial<typeof RED_PACKET>) => {
    // live and countdown are taken out because the row stores them under other names; the
    // remaining terms go in unchanged.
    const { live, countdown, ...terms } = { ...RED_PACKET, ...input }
    const packet = redPackets().insert({
      ...terms,
      live_id: liveRoomOf(live).id,
      status: 'issued',
      amount: POT,
      issued_at: now(),
      draw_type: countdown ? 'auto' : 'manual',
      auto_draw_countdown: countdown,
      participants: new Set(),
      winners: [],
    })
    const { id } = packet
    // The countdown is in seconds, so 30 waits 30,000 ms, and 0 sets no timer and leaves the draw
    // to the tester. The status is tested again when the timer fires, since the packet may have
    // been drawn or finished by hand by then and the draw would refuse it. No amount is passed, so
    // the default share applies.
    if (countdown) automaticDraws.after(countdown * 1000, () => packet.status === 'issued' && drawRedPacket({ id }))
    postLiveNotice(live, 'live_red_packet', { red_packet_id: id })
    return id
  },
)

export const drawRedPacket = control(
  'live/draw-red-packet',
  'Draw a red packet',
  {
    id: oneOf('Red packet', () => newestFirst(redPackets(), 'issued'), 'Issue a red packet first.'),
    amount: ask('Fen that each participant wins (0: they lose)', SHARE),
  },
  ({ id, amount = SHARE }: { id?: Id; amount?: number }) => {
    const packet = givenOrNewest(redPackets(), id)
    // A packet is drawn once. Without this test a second draw would replace the winners and lose
    // their withdrawn marks.
    if (packet.status !== 'issued') refuse('红包已开奖')

    // With an amount of 0 no participant wins, yet the list still gets the other winners below.
    const lucky = amount > 0 ? [...packet.participants].map((userId) => users().get(userId)) : []
    const winners = lucky.map((user) => ({
      userId: user.id,
      nickname: user.nick_name,
      avatar: user.head_img_url,
      amount,
    }))
    // otherWinners is told how many participants won. The descending sort matters, because the
    // luck ranking takes its places from this order.
    packet.winners = [...winners, ...otherWinners(winners.length)].sort((a, b) => b.amount - a.amount)
    // From here on participation is refused, and the notice goes out after the winners are stored.
    packet.status = 'drawn'
    postLiveNotice(packet.live_id, 'live_red_packet_draw', { red_packet_id: packet.id })
  },
)

control(
  'live/finish-red-packet',
  'Take a red packet off the screen',
  { id: oneOf('Red packet', () => newestFirst(redPackets(), 'issued', 'drawn'), 'Issue a red packet first.') },
  ({ id }: { id?: Id }) => {
    const packet = givenOrNewest(redPackets(), id)
    // Works before the draw as well: a timer still pending then finds a status other than issued
    // and does nothing. A finished packet also drops out of the ongoing activities.
    packet.status = 'finished'
    postLiveNotice(packet.live_id, 'live_red_packet_finish', { red_packet_id: packet.id })
  },
)

export const issueCoupon = control(
  'live/issue-live-coupon',
  'Issue a coupon',
  {
    live: aLive(),
    marketing_coupon_id: oneOf('Coupon', () => marketingCoupons().rows.map(({ id, name }) => [id, name])),
    watch_threshold: ask('Seconds to watch first', 0),
  },
  (input: Partial<typeof COUPON>) => {
    const { live, ...terms } = { ...COUPON, ...input }
    // The name is copied from the marketing coupon, as the list of choices labels live coupons by
    // it. Claimants start as an empty set that the claim route fills.
    const { id } = liveCoupons().insert({
      ...terms,
      live_id: liveRoomOf(live).id,
      status: 'sent',
      coupon_name: marketingCoupons().get(terms.marketing_coupon_id).name,
      sent_at: now(),
      claimants: new Set(),
    })
    postLiveNotice(live, 'live_coupon_issue', { live_coupon_id: id })
    return id
  },
)

export const endCoupon = control(
  'live/end-live-coupon',
  'End a coupon',
  { id: oneOf('Coupon', () => newestFirst(liveCoupons(), 'sent'), 'Issue a coupon first.') },
  ({ id }: { id?: Id }) => {
    const coupon = givenOrNewest(liveCoupons(), id)
    // Claims are accepted only while the status is sent, so this closes the coupon to further
    // viewers.
    coupon.status = 'ended'
    postLiveNotice(coupon.live_id, 'live_coupon_end', { live_coupon_id: coupon.id })
  },
)

export const startLottery = control(
  'live/start-lottery',
  'Start a lottery',
  {
    live: aLive(),
    name: ask('Name', LOTTERY.name),
    watch_threshold: ask('Seconds to watch first', LOTTERY.watch_threshold),
  },
  (input: Partial<typeof LOTTERY>) => {
    const { live, ...terms } = { ...LOTTERY, ...input }
    const { id } = lotteries().insert({
      ...terms,
      live_id: liveRoomOf(live).id,
      status: 'ongoing',
      date_created: now(),
    })
    postLiveNotice(live, 'lottery_start', { lottery_id: id })
    return id
  },
)

control(
  'live/end-lottery',
  'End a lottery',
  { id: oneOf('Lottery', () => newestFirst(lotteries(), 'ongoing'), 'Start a lottery first.') },
  ({ id }: { id?: Id }) => {
    const lottery = givenOrNewest(lotteries(), id)
    lottery.status = 'ended'
    // A marketing activity may exist under the same id as the lottery. If so, both must end
    // together; if not, the lottery ends alone.
    const activity = marketingActivities().find(lottery.id)
    if (activity) activity.status = 'ended'
    postLiveNotice(lottery.live_id, 'lottery_end', { lottery_id: lottery.id })
  },
)
