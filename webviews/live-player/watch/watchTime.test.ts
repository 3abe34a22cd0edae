/*
 * Runs the watch time, both gates and the threshold reader against a fake server and a plain
 * object in place of the video element. The room, the clock and the gates are the real modules,
 * wired together by `setUp`, so a test drives them as a page would: it reports playback events,
 * lets fake time pass, and then reads the total or the list of sent reports. The expected figures
 * rest on a tick of one second and a report every five.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { sleep } from '@/utils/async'
import { withQuery, type Query } from '@/utils/url'
import { createClock } from '../../shared/clock'
import { toastText } from '../../shared/feedback'
import { routeActivityCard } from '../page/activityCards'
import { readLivePlayerQuery } from '../page/entry'
import { createRoomState } from '../room/state'
import { createWatchGate } from './gate'
import { createLotteryGate } from './lotteryGate'
import { formatWatchCountdown, pickLotteryDetailWatchThreshold } from './seconds'
import { createWatchTime } from './watchTime'

/**
 * The async form lets promise callbacks run between timers, so a server answer can start further
 * timers within the same stretch.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

function setUp(query: Query = {}) {
  const entry = readLivePlayerQuery(withQuery('', { live_id: 1, status: 'live', viewer_union_id: 'u', ...query }))
  const room = createRoomState(entry)
  const clock = createClock()
  // Without `initial_watch_time` in the query, the count starts from the 100 given here.
  const server = {
    isReachable: () => true,
    fetchWatchTime: vi.fn(async (): Promise<number | undefined> => 100),
    reportWatchTime: vi.fn(async (_seconds: number) => {}),
    fetchLotteryThreshold: async () => 60,
  }
  // These values give no sign of playback, so whether the viewer counts as watching depends on the
  // events that a test sends.
  const video = { paused: true, ended: false, readyState: 0 }
  const watchTime = createWatchTime({ entry, room, clock, server, video, onRefused: vi.fn() })
  const watchGate = createWatchGate(watchTime, clock)
  const navigate = vi.fn()
  const page = { watchGate, requireViewerWechatLogin: () => true }
  const lotteryGate = createLotteryGate({ ...page, room, server, navigate })
  // Each call has one argument, so flattening gives the reported seconds in the order of sending.
  const reports = () => server.reportWatchTime.mock.calls.flat()
  return { ...page, room, server, watchTime, lotteryGate, navigate, reports, seconds: watchTime.getCurrentWatchSeconds }
}

// The fake timers also replace `Date`, so `clock.now()` moves together with the ticks.
beforeEach(() => void vi.useFakeTimers())

describe('watch time', () => {
  // Playing starts with a report of 100, and 105 and 110 follow. The pause sends 111.5 at once;
  // the stream data after it must not end the pause, so a minute later playing resumes from the
  // same 111.5.
  it('is reported as a running total, without the time of a pause', async () => {
    const { watchTime, reports } = setUp({ initial_watch_time: 100 })
    watchTime.onVideoPlaying()
    await pass(11_500)
    watchTime.onVideoPaused()
    watchTime.onLiveStreamReceiving()
    await pass(60_000)
    watchTime.onVideoPlaying()
    await pass(5000)
    expect(reports()).toEqual([100, 105, 110, 111.5, 111.5, 116.5])
  })

  it('leaves out a sleep of an hour, and reads 0 once the room has ended', async () => {
    const { room, watchTime, seconds } = setUp()
    watchTime.onVideoPlaying()
    await pass(2000)
    // This moves the date without firing timers, as a sleeping phone would. The tick that spans
    // the jump is left out whole, so four of the five seconds count: 100 + 4.
    vi.setSystemTime(Date.now() + 3_600_000)
    await pass(3000)
    expect(seconds()).toBe(104)
    room.sessionStatus = 'ended'
    expect(seconds()).toBe(0)
  })

  // Ten minutes pass between the baseline and the first data. Discarding them leaves 100 + 2.
  it('leaves out the wait for the stream', async () => {
    const { watchTime, seconds } = setUp()
    watchTime.bootstrapWatchProgressOnEnter()
    await pass(600_000)
    watchTime.discardWaitingTime()
    watchTime.onLiveStreamReceiving()
    await pass(2000)
    expect(seconds()).toBe(102)
  })

  it('starts from 0 when the second ask is slow, and takes its figure when it comes', async () => {
    const { server, watchTime, seconds, reports } = setUp()
    // The first ask yields nothing and the second takes three seconds. Up to 2499 ms nothing is
    // reported; then the count starts from 0, and at 3000 ms the late 40 replaces that base.
    server.fetchWatchTime.mockResolvedValueOnce(undefined).mockImplementationOnce(() => sleep(3000).then(() => 40))
    watchTime.bootstrapWatchProgressOnEnter()
    await pass(2499)
    expect(reports()).toEqual([])
    await pass(501)
    expect(reports()).toEqual([0])
    expect(seconds()).toBe(40)
  })

  it('has one report in flight at a time, and none after the teardown', async () => {
    const { server, watchTime, reports } = setUp({ initial_watch_time: 0 })
    // The first report stays open for 12 seconds, so the ones due at 5 and 10 are skipped. The
    // next goes out at 15, and the teardown sends a last one at 16.
    server.reportWatchTime.mockImplementationOnce(() => sleep(12_000))
    watchTime.onVideoPlaying()
    await pass(16_000)
    watchTime.teardownAudienceWatchOnLeave()
    await pass(60_000)
    expect(reports()).toEqual([0, 15, 16])
  })

  it('follows a reporting host, and never falls back to the figure of the query', async () => {
    const { server, watchTime, seconds, reports } = setUp({ watch_report_shell: 1, initial_watch_time: 10 })
    watchTime.onVideoPlaying()
    watchTime.syncWithHost(50)
    // A negative total is no valid figure and leaves the 50 in place. Six seconds later the total
    // is 56, not 16.
    watchTime.syncWithHost(-1)
    watchTime.bootstrapWatchProgressOnEnter()
    await pass(6000)
    expect(seconds()).toBe(56)
    expect(reports()).toEqual([])
    expect(server.fetchWatchTime).not.toHaveBeenCalled()
  })

  // No viewer id, a blocked viewer and a room that is not live each switch tracking off, so
  // nothing is counted or sent.
  it.each([{ viewer_union_id: '' }, { is_black: 1 }, { status: 'draft' }])('is not kept for %j', async (query) => {
    const { watchTime, seconds, reports } = setUp(query)
    watchTime.onVideoPlaying()
    await pass(6000)
    expect([seconds(), reports()]).toEqual([0, []])
  })
})

describe('the gates', () => {
  it('counts the lottery popup down, and then leads on', async () => {
    const { watchTime, watchGate, lotteryGate, navigate } = setUp({ initial_watch_time: 57.5 })
    watchTime.onVideoPlaying()
    await lotteryGate.openLotteryWithWatchGate(7)
    // At 59.5 seconds half a second is left, which rounds up to 00:01. At 60.5 the countdown stays
    // at 00:00 and does not go negative.
    const countdown = computed(() => formatWatchCountdown(watchGate.secondsLeft(60)))
    await pass(2000)
    expect(countdown.value).toBe('00:01')
    await pass(1000)
    expect(countdown.value).toBe('00:00')
    expect(navigate).not.toHaveBeenCalled()

    // Reaching zero does not navigate by itself; the popup has to call `proceed`, which also
    // clears what was awaited.
    lotteryGate.proceed()
    expect(navigate).toHaveBeenCalledWith('/pages/live/files/lottery/index', { live_id: '1', activity_id: '7' })
    expect(lotteryGate.awaited.value).toBeUndefined()
  })

  it('opens a coupon only from its threshold on', async () => {
    const page = setUp({ initial_watch_time: 29.5 })
    const popups = { openLiveCouponPopup: vi.fn(), openLiveRedPacketPopupWithDetail: vi.fn() }
    const tap = () => routeActivityCard(page, popups, { type: 'coupon', item: { id: '3', watchThreshold: 30 } })
    page.watchTime.onVideoPlaying()
    tap()
    expect(toastText.value).toBe('需观看满30秒')
    // This brings the total from 29.5 to exactly 30, which is already enough.
    await pass(500)
    tap()
    expect(popups.openLiveCouponPopup.mock.calls).toEqual([[{ couponId: '3', skipSideEntry: true }]])
  })

  // The cases cover a number sent as text, a doubly wrapped answer with the threshold inside its
  // activity, a negative value and an answer without a record.
  it.each([
    [{ data: { watch_threshold: '90' } }, 90],
    [{ data: { data: { activity: { watchThreshold: 30 } } } }, 30],
    [{ data: { watch_threshold: -5 } }, 0],
    [{ data: null }, 0],
  ])('reads the threshold of %j as %i', (answer, seconds) =>
    expect(pickLotteryDetailWatchThreshold(answer)).toBe(seconds),
  )
})
