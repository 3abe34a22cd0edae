/*
 * Drives the marketing module through room events and mocked requests, and reads the results from
 * the ribbon, the two popups and the toast. `setUp` builds a room, an emitter and a clock for one
 * test, and answers requests by name from its `server` table. The table is read at the time of the
 * call, so a test can swap an entry midway to let the server move on. Time is faked, so timers
 * fire only when `pass` advances the clock, and limits can be checked to the millisecond.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ApiName } from '@/api/catalog'
import type { LiveRowSignals } from '@/api/types/liveChat'
import { sleep } from '@/utils/async'
import { ApiError } from '@/utils/failure'
import type { LooseRecord } from '@/utils/loose'
import { createClock } from '../../shared/clock'
import { createEmitter } from '../../shared/emitter'
import { toastText } from '../../shared/feedback'
import { initLiveLottery } from '../lottery/liveLottery'
import { readLivePlayerQuery } from '../page/entry'
import type { RoomEvents } from '../page/events'
import { createRoomState } from '../room/state'
import { initLiveMarketing } from './liveMarketing'

/**
 * Hoisted together with `vi.mock`, which runs before the imports and needs these functions to
 * exist.
 */
const bridge = vi.hoisted(() => ({
  liveAppRequest: vi.fn(),
  livePlayerRedPacketWithdraw: vi.fn(),
  liveAppStorage: { get: vi.fn(), remove: vi.fn() },
}))
vi.mock('../bridge', () => bridge)

const ONGOING = 'getMarketingOngoing'
const DETAIL = 'getMarketingLiveRedPacketDetail'
const SIGN_UP = 'postMarketingLiveRedPacketParticipate'
const RESULT = 'getMallUserLiveCouponResult'
const CLAIM = 'postMallUserLiveCouponClaim'
const COUPON = 'getMallMarketingCouponDetail'
/**
 * The amount is in hundredths: 888 is shown as 8.88.
 */
const WON = { status: 'drawn', is_participated: true, is_win: true, amount: 888 }

/**
 * Without an argument it moves no time, but lets settled promises and timers that are already due
 * run.
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
/**
 * A call is recorded before its handler runs, so a handler that reads 1 here is answering the
 * first request.
 */
const requests = (name: ApiName) => bridge.liveAppRequest.mock.calls.filter(([called]) => called === name).length
/**
 * Returns a handler and not a promise, so the rejection arises only when the request is made.
 */
const refuse = (msg: string) => () => Promise.reject(new ApiError(msg, { msg }))

function setUp(server: Partial<Record<ApiName, (payload: LooseRecord) => unknown>> = {}, stored?: unknown) {
  // Awaiting the handler lets it answer with a value, a delayed promise or a failure. A name
  // without a handler succeeds with undefined data.
  bridge.liveAppRequest.mockImplementation(async (name: ApiName, payload) => ({ data: await server[name]?.(payload) }))
  bridge.liveAppStorage.get.mockImplementation(async () => stored)
  // Removing really empties the store, so a second reader finds nothing.
  bridge.liveAppStorage.remove.mockImplementation(async () => (stored = undefined))

  // An error thrown in a listener would otherwise go unnoticed; here it fails the test.
  const events: RoomEvents = createEmitter((error) => expect.unreachable(String(error)))
  const context = {
    events,
    room: createRoomState(readLivePlayerQuery('?live_id=12&status=live')),
    clock: createClock(),
    requireViewerWechatLogin: vi.fn(() => true),
    watchGate: { secondsLeft: (threshold: number) => threshold, tickWhile: vi.fn() },
    lotteryGate: { openLotteryWithWatchGate: vi.fn() },
    onActivityListRefresh: vi.fn(),
  }
  // The lottery module gets the same room and events as the marketing module, so both react to one
  // signal.
  const liveLottery = initLiveLottery(context)

  function signal(field: keyof LiveRowSignals, payload: LooseRecord = {}, { replace = false } = {}) {
    // The payload is put both under `payload` and directly on the signal, so the fields can be
    // read from either place. `replace` marks rows that come from the history.
    events.emit('chatRow', { id: '1', [field]: { msgKey: '1', payload, ...payload } }, replace)
    return pass()
  }
  return { ...context, ...initLiveMarketing({ ...context, liveLottery }), liveLottery, server, signal }
}

beforeEach(() => {
  vi.useFakeTimers()
  // Clears recorded calls as well as implementations, so request counts start at 0; `setUp` then
  // installs the implementations again.
  vi.resetAllMocks()
  // The toast is module state and would carry its text over into the next test.
  toastText.value = ''
})

describe('the ribbon', () => {
  it('shows the highest activity, and spreads again only when the type changes', async () => {
    const { ribbon, signal, room } = setUp()
    await signal('liveCouponIssue', { live_coupon_id: 1 })
    await pass(10_000)
    expect(ribbon).toEqual({ type: 'coupon', collapsed: true })

    await signal('liveRedPacketEnabled', { red_packet_id: 2 })
    // The strip is spread for 10 s. Packet 3 arrives 9 s in, and as the type stays the same it
    // must not restart that time: 1 s later the ribbon has collapsed.
    await pass(9000)
    await signal('liveRedPacketEnabled', { red_packet_id: 3 })
    expect(ribbon).toEqual({ type: 'red_packet', collapsed: false })
    await pass(1000)
    // Packet 2 has been replaced by 3, so its end must not take the ribbon away.
    await signal('liveRedPacketFinish', { red_packet_id: 2 })
    expect(ribbon).toEqual({ type: 'red_packet', collapsed: true })

    // With the red packet gone, the coupon issued at the start shows again, and spreads because
    // the type has changed.
    await signal('liveRedPacketFinish', { red_packet_id: 3 })
    expect(ribbon).toEqual({ type: 'coupon', collapsed: false })
    // Barring the viewer hides the ribbon at once, without a signal or a request.
    room.viewerIsBlack = true
    expect(ribbon.type).toBeUndefined()
  })

  it("ignores another live's signals and a draw in the history", async () => {
    const { ribbon, redPacket, signal } = setUp()
    // Live 13 is not this room, so its lottery must not reach the ribbon.
    await signal('liveLotteryEnabled', { lottery_id: 1, live_id: 13 })
    // A draw replayed from the history is old news and must not open the popup.
    await signal('liveRedPacketDraw', { red_packet_id: 1 }, { replace: true })
    expect([ribbon.type, redPacket.shown.value]).toEqual([undefined, undefined])
  })

  it('asks once after a burst of end signals', async () => {
    const { signal, onActivityListRefresh } = setUp()
    // The signals come at 0, 30 and 60 ms, close enough to be answered by one question and one
    // refresh of the list; the last 500 ms give that question time to go out.
    for (const gap of [30, 30, 500]) await signal('liveActivityEndSignal').then(() => pass(gap))
    expect([requests(ONGOING), onActivityListRefresh.mock.calls.length]).toEqual([1, 1])
  })

  it('drops an answer that a later one has overtaken', async () => {
    const { ribbon, signal } = setUp({
      // The first answer takes 500 ms and names a red packet; the second comes at once and names a
      // coupon. A red packet ranks above a coupon, so the type would show it if the late answer
      // were used.
      [ONGOING]: () => (requests(ONGOING) === 1 ? sleep(500).then(() => ({ redpacket_id: 5 })) : { coupon_id: 6 }),
    })
    await signal('liveActivityScreenChange')
    await signal('liveActivityScreenChange')
    await pass(500)
    expect(ribbon.type).toBe('coupon')
  })

  it('asks again when the question after a notice got no answer', async () => {
    const { ribbon, signal } = setUp({
      // The first question fails, and no further signal follows, so the red packet can only come
      // from a question that the module repeats by itself.
      [ONGOING]: () => (requests(ONGOING) === 1 ? refuse('')() : { redpacket_id: 5 }),
    })
    await signal('liveActivityScreenChange')
    await pass(10_000)
    expect(ribbon.type).toBe('red_packet')
  })

  it.each([
    ['liveCouponIssue', { live_coupon_id: 6 }, 'coupon'],
    ['liveLotteryEnabled', { lottery_id: 7 }, 'lottery'],
  ] as const)('keeps what %s announced while an older answer was on its way', async (notice, running, type) => {
    const { ribbon, events, server, signal } = setUp({ [ONGOING]: () => sleep(500).then(() => ({})) })
    events.emit('pullOngoingActivities', 'test')
    // Long enough for the question to be sent with the old, empty answer, which then stays under
    // way for 500 ms.
    await pass(120)
    // Changes later requests only; the handler already called still resolves with the empty
    // object, which must not wipe out the notice.
    server[ONGOING] = () => running
    await signal(notice, running)
    await pass(500)
    expect(ribbon.type).toBe(type)
  })

  it('leads to the lottery once the red packet above it has finished', async () => {
    const { ribbon, signal, onSideActivityEntryTap, lotteryGate } = setUp({
      // The lottery's id is 7.9 here and reaches the gate as '7', so ids are cut to whole numbers
      // on the way.
      [ONGOING]: () => ({ redpacket_id: 5, lottery_id: 7.9 }),
    })
    await signal('liveActivityScreenChange')
    expect(ribbon.type).toBe('red_packet')
    // The answer named both activities, so the lottery has been known all along and needs only the
    // red packet's end to show.
    await signal('liveRedPacketFinish', { red_packet_id: 5 })
    onSideActivityEntryTap()
    expect(lotteryGate.openLotteryWithWatchGate).toHaveBeenCalledWith('7')
  })

  it.each([
    ['{"live_id":"12","activity_id":"7"}', '7'],
    [{ activity_id: 7, lottery_id: 8 }, '8'],
    ['{"live_id":"13","activity_id":"7"}', ''],
    ['{broken', ''],
  ])('takes the pending lottery %j once', async (stored, id) => {
    const { liveLottery } = setUp({}, stored)
    // Both callers start together. The queue makes the second wait until the first has emptied the
    // store, so it gets false.
    const takes = await Promise.all([
      liveLottery.consumePendingLotteryApply(),
      liveLottery.consumePendingLotteryApply(),
    ])
    expect([takes, liveLottery.getLotteryActivityId()]).toEqual([[id !== '', false], id])
    // Once, even for a record that is turned down: it is removed before it is checked, and would
    // otherwise be found again on the next visit.
    expect(bridge.liveAppStorage.remove).toHaveBeenCalledOnce()
  })
})

describe('the red packet popup', () => {
  it('signs up once, opens for 750 ms, and outlives its packet but not the live', async () => {
    const { redPacket, server, signal, events } = setUp({
      [DETAIL]: () => ({ status: 'issued' }),
      [ONGOING]: () => ({ redpacket_id: 5 }),
    })
    await redPacket.open({ packetId: 5 })
    // Two taps before the first request has settled must lead to one sign-up.
    redPacket.shown.value?.onLiveRedPacketGrab()
    redPacket.shown.value?.onLiveRedPacketGrab()
    // Closing has no effect while the envelope opens, as the phase below shows.
    redPacket.close()
    await signal('liveActivityScreenChange')
    // One millisecond short of the animation: the request was answered long ago, yet the phase is
    // still `opening`.
    await pass(749)
    expect([redPacket.shown.value?.phase.value, requests(SIGN_UP)]).toEqual(['opening', 1])
    await pass(1)
    expect(toastText.value).toBe('参与成功')

    // The packet is no longer running, but the viewer has signed up and is waiting for the result,
    // so the popup stays. The end of the live does close it.
    server[ONGOING] = () => null
    await signal('liveActivityScreenChange')
    expect(redPacket.shown.value).toBeDefined()
    events.emit('liveClosed')
    expect(redPacket.shown.value).toBeUndefined()
  })

  it('closes with its packet while it is an offer', async () => {
    const { redPacket, signal } = setUp({ [DETAIL]: () => ({ status: 'issued' }) })
    await redPacket.open({ packetId: 5 })
    // `getMarketingOngoing` has no handler here, so its answer names no packet. Without a sign-up
    // the popup was a mere offer and goes with it.
    await signal('liveActivityScreenChange')
    expect(redPacket.shown.value).toBeUndefined()
  })

  it('learns of a draw that was missed, at the second question if the first fails', async () => {
    const { redPacket, server, events } = setUp({ [DETAIL]: () => ({ status: 'issued', is_participated: true }) })
    await redPacket.open({ packetId: 5 })
    // The detail was asked for once on opening, so request 2 is the first after the return. It
    // fails, and the draw has to be found by a further question within 4 s.
    server[DETAIL] = () => (requests(DETAIL) === 2 ? refuse('服务器异常')() : WON)
    events.emit('rejoined')
    await pass(4000)
    expect(redPacket.shown.value?.view.value.result).toMatchObject({ amountText: '8.88' })
  })

  it('tells on the return to the room of a draw that was missed after the popup had been closed', async () => {
    const { redPacket, server, events } = setUp({ [DETAIL]: () => ({ status: 'issued', is_participated: true }) })
    await redPacket.open({ packetId: 5 })
    redPacket.close()
    // Not drawn yet, so the return must leave the popup closed.
    events.emit('rejoined')
    await pass()
    expect(redPacket.shown.value).toBeUndefined()

    // The same event now finds the draw, and opens the popup for a packet that the viewer had
    // closed.
    server[DETAIL] = () => WON
    events.emit('rejoined')
    await pass()
    expect(redPacket.shown.value?.view.value.result).toMatchObject({ amountText: '8.88' })
    redPacket.close()
    // The result has been seen, so a further return must not show it again.
    events.emit('rejoined')
    await pass()
    expect(redPacket.shown.value).toBeUndefined()
  })

  it('tells of a draw that came while another packet showed, as soon as that is closed', async () => {
    const { redPacket, server, signal } = setUp({ [DETAIL]: () => ({ status: 'issued', is_participated: true }) })
    await redPacket.open({ packetId: 5 })
    redPacket.close()
    await redPacket.open({ packetId: 6 })
    // The handler gets the id as the string '5', although the popup was opened with a number.
    server[DETAIL] = ({ id }) => (id === '5' ? WON : { status: 'issued', is_participated: true })
    await signal('liveRedPacketDraw', { red_packet_id: 5 })
    // The result of packet 5 waits and does not push packet 6 out of the popup.
    expect(redPacket.shown.value?.packetId).toBe('6')
    // Closing packet 6 frees the popup, and the waiting result follows without another signal.
    redPacket.close()
    await pass()
    expect(redPacket.shown.value?.view.value.result).toMatchObject({ amountText: '8.88' })
  })

  it('tells a winner of a draw whose result was on its way when the live ended', async () => {
    const { redPacket, server, signal, events } = setUp({
      [DETAIL]: () => ({ status: 'issued', is_participated: true }),
    })
    await redPacket.open({ packetId: 5 })
    // The detail now takes 1 s, so the live ends while the answer is still on its way.
    server[DETAIL] = () => sleep(1000).then(() => WON)
    await signal('liveRedPacketDraw', { red_packet_id: 5 })
    events.emit('liveClosed')
    await pass(1000)
    // The prize must be on offer after the live has closed, or the winner would not hear of it.
    expect(redPacket.offersPrize()).toBe(true)
  })

  it('finds out that a sign-up has counted although its answer got lost', async () => {
    const { redPacket } = setUp({
      // The server counts the sign-up although its own request fails, so asking for the detail
      // again is the only way to learn of it.
      [DETAIL]: () => ({ status: 'issued', is_participated: requests(SIGN_UP) > 0 }),
      [SIGN_UP]: refuse('接口超时'),
    })
    await redPacket.open({ packetId: 5 })
    redPacket.shown.value?.onLiveRedPacketGrab()
    await pass(750)
    // The toast reports success and not the time-out, because the detail has the last word.
    expect([redPacket.shown.value?.view.value.status, toastText.value]).toEqual(['等待开奖', '参与成功'])
  })

  it('shows a refused sign-up and then closes', async () => {
    const { redPacket } = setUp({ [DETAIL]: () => ({ status: 'issued' }), [SIGN_UP]: refuse('人数已满') })
    await redPacket.open({ packetId: 5 })
    redPacket.shown.value?.onLiveRedPacketGrab()
    // 750 ms of animation and then 1600 ms for the reason to be read, less one millisecond.
    await pass(750 + 1599)
    expect(redPacket.shown.value?.view.value.hint).toBe('人数已满')
    await pass(1)
    expect(redPacket.shown.value).toBeUndefined()
  })

  it('opens with the result of a draw, and leaves the next packet on the ribbon', async () => {
    const { redPacket, signal, onSideActivityEntryTap } = setUp({ [DETAIL]: () => WON })
    // Packet 6 is running while the draw concerns packet 5, so the popup and the ribbon refer to
    // different packets.
    await signal('liveRedPacketEnabled', { red_packet_id: 6 })
    await signal('liveRedPacketDraw', { red_packet_id: 5 })
    expect(redPacket.shown.value?.packetId).toBe('5')
    redPacket.close()
    // The ribbon must still lead to packet 6; showing the result of 5 has not replaced it.
    onSideActivityEntryTap()
    expect(redPacket.shown.value?.packetId).toBe('6')
  })

  it('waits with a winner for the result of a draw, through a failure and an answer from before it', async () => {
    const { redPacket, signal } = setUp({
      [DETAIL]: () => {
        // Request 1 fails, request 2 still tells of the state before the draw, and request 3 has
        // the result. Neither of the first two may end the wait.
        if (requests(DETAIL) === 1) throw new ApiError('服务器异常')
        return requests(DETAIL) === 2 ? { status: 'issued', is_participated: true } : WON
      },
    })
    await signal('liveRedPacketDraw', { red_packet_id: 5 })
    await pass(8000)
    expect(redPacket.shown.value?.view.value.result).toMatchObject({ amountText: '8.88' })
  })

  it('closes a draw that the server never tells of', async () => {
    const { redPacket, signal } = setUp({ [DETAIL]: refuse('服务器异常') })
    await signal('liveRedPacketDraw', { red_packet_id: 5 })
    // Five requests fail in turn, and the popup goes on loading until the 16 s are up. Then it
    // closes by itself and does not leave the viewer with an empty envelope.
    await pass(15_999)
    expect(redPacket.shown.value?.view.value.hint).toBe('加载红包详情…')
    await pass(1)
    expect([redPacket.shown.value, requests(DETAIL)]).toEqual([undefined, 5])
  })

  it("never shows a closed packet's late answer", async () => {
    const { redPacket } = setUp({
      [DETAIL]: ({ id }) => (id === '1' ? sleep(500).then(() => WON) : { status: 'issued' }),
    })
    // Not awaited, so packet 1 can be closed while its answer is still 500 ms away.
    const first = redPacket.open({ packetId: 1 })
    redPacket.close()
    await redPacket.open({ packetId: 2 })
    await pass(500)
    // `open` resolves with false for the packet that was closed, and its prize does not appear
    // under packet 2.
    expect([await first, redPacket.shown.value?.view.value.result]).toEqual([false, undefined])
  })

  it.each([
    ['never comes', Infinity, 5],
    ['comes with the third, after a failure', 3, 3],
  ])('asks for the result after the deadline when it %s', async (_, drawnAt, fetches) => {
    // Issued now with a countdown of 3 s. `new Date()` follows the fake clock, which the deadline
    // is measured against.
    const waiting = { status: 'issued', is_participated: true, issued_at: new Date().toISOString(), countdown: 3 }
    const { redPacket } = setUp({
      [DETAIL]: () => {
        // Request 1 opened the popup, so this is the first question after the deadline, and its
        // failure must not end the series.
        if (requests(DETAIL) === 2) throw new ApiError('服务器异常')
        // With 3, request 2 fails, request 3 still waits and request 4 brings the result: three
        // questions. With Infinity no request exceeds the limit, and the questions stop after
        // five.
        return requests(DETAIL) > drawnAt ? WON : waiting
      },
    })
    await redPacket.open({ packetId: 5 })
    // The first question comes 1 s after the deadline, at 4000 ms, so none may have gone out just
    // before that.
    await pass(3999)
    expect(requests(DETAIL)).toBe(1)
    await pass(60_000)
    expect(requests(DETAIL)).toBe(1 + fetches)
  })

  it.each([
    ['leaves a refusal to the host', new ApiError('受限', { code: '401108', msg: '受限' }), ''],
    ['tells of a time-out', new ApiError('提现请求超时'), '提现请求超时'],
  ])('withdraws once for a double tap, and %s', async (_, failure, text) => {
    const { redPacket } = setUp({ [DETAIL]: () => WON })
    bridge.livePlayerRedPacketWithdraw.mockRejectedValue(failure)
    await redPacket.open({ packetId: 5 })
    // Both taps are made before either has settled, so the second has to be stopped by the state
    // that the first one set.
    await Promise.all([1, 2].map(() => redPacket.shown.value?.onLiveRedPacketWithdraw()))
    expect(bridge.livePlayerRedPacketWithdraw).toHaveBeenCalledOnce()
    // `withdrawing` is false again after a failure, so the viewer can try once more.
    expect([toastText.value, redPacket.shown.value?.withdrawing.value]).toEqual([text, false])
  })

  it('offers no second withdrawal until the detail has been loaded again', async () => {
    const { redPacket } = setUp({ [DETAIL]: () => WON })
    bridge.livePlayerRedPacketWithdraw.mockResolvedValue({ transferred: true })
    await redPacket.open({ packetId: 5 })
    void redPacket.shown.value?.onLiveRedPacketWithdraw()
    await pass(1999)
    // The transfer has succeeded, but the detail still shows the old state. `withdrawing` stays on
    // until it is reloaded at 2 s, which keeps a second withdrawal out.
    expect([requests(DETAIL), redPacket.shown.value?.withdrawing.value]).toEqual([1, true])
    await pass(1)
    expect([requests(DETAIL), redPacket.shown.value?.withdrawing.value]).toEqual([2, false])
  })
})

describe('the coupon popup', () => {
  it.each([
    ['an answer without a marketing coupon', () => ({ live_coupon_id: 1 }), '没抢到'],
    ['a refusal', refuse('已抢完'), '已抢完'],
  ])('is offered without a result, claims once and fails on %s', async (_, claim, text) => {
    // The question for the result fails before the claim and again after it, so the coupon is
    // offered and the claim's own error remains.
    const { coupon } = setUp({ [RESULT]: refuse('服务器异常'), [CLAIM]: claim })
    coupon.open({ couponId: 1 })
    await pass()
    for (const _tap of [1, 2]) void coupon.shown.value?.onLiveCouponGrab()
    // Ignored while the claim runs; the popup has to stay open to show the failure.
    coupon.close()
    await pass(750)
    expect([coupon.shown.value?.hint.value, toastText.value, requests(CLAIM)]).toEqual([text, text, 1])
  })

  it('finds out that a coupon was granted although the answer got lost', async () => {
    const { coupon } = setUp({
      // Claimed from the moment a claim has been sent, even though that request fails. The answer
      // has no id, so name and type come from this result and not from the marketing coupon.
      [RESULT]: () => ({ is_claimed: requests(CLAIM) > 0, name: '暖冬券', type: 'discount' }),
      [CLAIM]: refuse('接口超时'),
    })
    coupon.open({ couponId: 1 })
    await pass()
    void coupon.shown.value?.onLiveCouponGrab()
    await pass(750)
    expect([coupon.shown.value?.detail.value.name, toastText.value]).toEqual(['暖冬券', '抢券成功'])
  })

  it('keeps a claim under way when another activity takes its place', async () => {
    const { coupon, signal } = setUp({
      // Only a red packet is running now, which withdraws a coupon that is merely on offer. This
      // one is in phase `opening` and must be left alone.
      [ONGOING]: () => ({ redpacket_id: 5 }),
      [CLAIM]: () => ({ coupon_id: 3 }),
      [COUPON]: () => ({ name: '暖冬券', type: 'discount' }),
    })
    coupon.open({ couponId: 1 })
    await pass()
    void coupon.shown.value?.onLiveCouponGrab()
    await signal('liveActivityScreenChange')
    await pass(750)
    expect([coupon.shown.value?.phase.value, toastText.value]).toEqual(['success', '抢券成功'])
  })

  it("gathers a held coupon's name and type from several answers", async () => {
    const { coupon } = setUp({
      // The id is the number of the request: 1 on loading and 2 when the result is asked for
      // again. The name is inside `coupon`, and the type is missing.
      [RESULT]: () => ({ is_claimed: 1, coupon: { name: '暖冬券' }, marketing_coupon_id: requests(RESULT) }),
      // Coupon 1 has no detail, which makes the code ask for the result again. Its new id, 2,
      // leads to the type, while the name is kept from the result.
      [COUPON]: ({ id }) => (id === '2' ? { type: 'discount' } : null),
    })
    coupon.open({ couponId: 1 })
    await pass()
    expect(coupon.shown.value?.detail.value).toEqual({ name: '暖冬券', type: 'discount' })
    // The viewer held the coupon before, so it is neither marked as just claimed nor announced by
    // a toast.
    expect([coupon.shown.value?.isJustClaimed.value, toastText.value]).toEqual([false, ''])
  })
})
