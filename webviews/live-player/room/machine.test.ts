/*
 * Runs the room machine with real room state and a real emitter, but a mocked server, playback and
 * watch time. A test picks the query the viewer enters with and the record the server answers
 * with, sets the machine going by an event, a call or the passing of time, and then reads the
 * requests made, the room's fields and the attaches. Clock and chance are fixed, so that the
 * moments of the requests can be compared exactly.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { LiveRoomInfo } from '@/api/types/live'
import { sleep } from '@/utils/async'
import { ApiError } from '@/utils/failure'
import { withQuery, type Query } from '@/utils/url'
import { createClock } from '../../shared/clock'
import { createEmitter } from '../../shared/emitter'
import { readLivePlayerQuery } from '../page/entry'
import type { RoomEvents } from '../page/events'
import { createRoomMachine } from './machine'
import { createRoomState } from './state'

const DRAFT = { status: 'draft' }
const LIVE = { status: 'live', play_url: 'a.flv' }
/**
 * A query names the address `streamUrl`, a server record `play_url`. Both hold a.flv here, so the
 * answer LIVE brings no new address to a room entered with PLAYING.
 */
const PLAYING = { status: 'live', streamUrl: 'a.flv' }

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/**
 * `record` answers every request until a test gives `fetchRoom` something else. The machine is
 * started here, but `onHostReady` is left to the tests, since it causes a request of its own.
 */
function enter(query: Query, record: LiveRoomInfo) {
  const room = createRoomState(readLivePlayerQuery(withQuery('', { live_id: 1, ...query })))
  const events: RoomEvents = createEmitter((error) => expect.unreachable(String(error)))
  const fetchRoom = vi.fn(async () => record)
  const playback = { reattachLiveStream: vi.fn(), stopWaitingBindLivePoll: vi.fn(), stop: vi.fn() }
  const watchTime = { bootstrapWatchProgressOnEnter: vi.fn(), discardWaitingTime: vi.fn() }
  const server = { isReachable: () => true, fetchRoom }
  const isHidden = vi.fn(() => false)
  const machine = createRoomMachine({ room, clock: createClock(), events, server, playback, watchTime, isHidden })
  machine.start()
  // Sent with `replace` set, as a row of the history would be. The opening must count even so,
  // unlike the ended tip in the last test.
  const announceOpening = () => events.emit('chatRow', { id: 'open', liveOpenedByOtherTip: true }, true)
  return { room, events, machine, fetchRoom, isHidden, attach: playback.reattachLiveStream, announceOpening }
}

beforeEach(() => {
  // The scheduled start of 16:00:50 used below lies 50 seconds after this moment.
  vi.useFakeTimers({ now: new Date('2026-08-06T16:00:00+08:00') })
  // Makes the random factor in `retryPause` exactly 1, so its pauses are 8, 16 and 32 seconds, and
  // 60 from then on.
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
})

describe('a waiting room', () => {
  it('reads the room once, when the host has seen the page load', async () => {
    const { machine, fetchRoom } = enter(DRAFT, DRAFT)
    // Shows that starting the machine alone asks nothing in a waiting room.
    await pass(1000)
    expect(fetchRoom).not.toHaveBeenCalled()
    machine.onHostReady()
    machine.onHostReady()
    expect(fetchRoom).toHaveBeenCalledOnce()
  })

  it('asks five times from its scheduled start, and five more after a notice', async () => {
    const { machine, fetchRoom, announceOpening } = enter({ draft_start_time: '2026-08-06 16:00:50' }, DRAFT)
    machine.onHostReady()
    await pass(49_000)
    // One second before the scheduled start, this drops the calls made so far, such as the one by
    // `onHostReady`, from the count. The mock keeps its answer.
    fetchRoom.mockClear()
    await pass(9000)
    expect(fetchRoom).toHaveBeenCalledTimes(2)
    await pass(50_000)
    expect(fetchRoom).toHaveBeenCalledTimes(5)
    announceOpening()
    await pass(50_000)
    expect(fetchRoom).toHaveBeenCalledTimes(10)
  })

  it('goes on after a failure, but not after a refusal', async () => {
    const { fetchRoom, announceOpening } = enter(DRAFT, DRAFT)
    // The first error has no code and is followed by another try. The second carries one, and ten
    // minutes bring no third request.
    fetchRoom.mockRejectedValueOnce(new ApiError('timeout')).mockRejectedValue(new ApiError('', { code: '400111' }))
    announceOpening()
    await pass(600_000)
    expect(fetchRoom).toHaveBeenCalledTimes(2)
  })

  it('lets the live begin, and asks little, however often a viewer announces it', async () => {
    const { room, events, fetchRoom, announceOpening } = enter(DRAFT, DRAFT)
    const lines: unknown[] = []
    events.on('chatBatch', (rows) => lines.push(...rows.map(({ skipChatListRow }) => skipChatListRow)))
    // Five notices a second, so 30 seconds make 150 of them.
    const flood = async (seconds: number) => {
      for (let notice = 0; notice < 5 * seconds; notice++) {
        announceOpening()
        await pass(200)
      }
    }
    // An answer takes a second, so further notices arrive while a request is still under way. They
    // must neither add a request each nor put a line into the chat.
    fetchRoom.mockImplementation(() => sleep(1000).then(() => DRAFT))
    await flood(30)
    expect(fetchRoom.mock.calls.length).toBeLessThanOrEqual(11)
    expect(lines).toEqual([])

    fetchRoom.mockImplementation(() => sleep(1000).then(() => LIVE))
    await flood(5)
    expect(room.phase).toBe('playing')
    // 25 more notices leave a single row in the chat, one that the list does not skip.
    expect(lines).toEqual([false])
  })

  it('asks on after a question that is never answered, and begins with the answer that says so', async () => {
    const { room, fetchRoom, announceOpening } = enter(DRAFT, DRAFT)
    // The first answer needs 21 seconds. By 20 a second request has gone out and was told "draft",
    // yet the late answer must still start the live.
    fetchRoom.mockImplementationOnce(() => sleep(21_000).then(() => LIVE))
    announceOpening()
    await pass(20_000)
    expect([fetchRoom.mock.calls.length, room.phase]).toEqual([2, 'waiting'])
    await pass(1000)
    expect(room.phase).toBe('playing')
  })

  // The seconds are counted from the return. After one failure the next try comes 8 seconds later,
  // then one each minute. With failures only, the gaps are 8, 16, 32, 60 and 60 seconds, as
  // `retryPause` gives them for a rising count.
  it.each([
    ['once a minute', 0, [0, 60, 120, 180]],
    ['again soon after a failure', 1, [0, 8, 68, 128, 188]],
    ['ever more slowly while the server fails', Infinity, [0, 8, 24, 56, 116, 176]],
  ])('asks %s when the viewer is back, but not from their pocket', async (_, failures, seconds) => {
    const { events, fetchRoom, isHidden } = enter(DRAFT, DRAFT)
    const [start, times] = [Date.now(), [] as number[]]
    fetchRoom.mockImplementation(async () => {
      // Noted before the error is thrown, so that failed requests are in the list too.
      times.push((Date.now() - start) / 1000)
      if (times.length <= failures) throw new ApiError('服务器异常')
      return DRAFT
    })
    events.emit('rejoined')
    await pass(190_000)
    // From here the page is hidden, and ten minutes must add nothing to the list.
    isHidden.mockReturnValue(true)
    await pass(600_000)
    expect(times).toEqual(seconds)
  })

  it('asks after the first history, which may no longer hold the notice', async () => {
    const { room, events, fetchRoom } = enter(DRAFT, DRAFT)
    // Three batches, two of them history, may lead to one request only.
    for (const isHistory of [false, true, true]) events.emit('chatBatch', [], isHistory)
    await pass(50_000)
    expect([fetchRoom.mock.calls.length, room.phase]).toEqual([1, 'waiting'])
  })

  it('keeps playing when an older answer arrives after the one that started the stream', async () => {
    const { room, machine, fetchRoom, announceOpening } = enter(DRAFT, LIVE)
    // The request by `onHostReady` gets "draft" after 3 seconds, while the one for the notice gets
    // the live at once. The older answer must not take the room back to waiting.
    fetchRoom.mockImplementationOnce(() => sleep(3000).then(() => DRAFT))
    machine.onHostReady()
    announceOpening()
    await pass(4000)
    expect(room).toMatchObject({ phase: 'playing', sessionStatus: 'live' })
  })
})

// Each row gives the query on entering, the server's answer, the fields to check and the number of
// attaches. A live without an address keeps the room waiting, and a blacklisted viewer holds no
// stream address although the query brought one.
it.each([
  ['a waiting room', DRAFT, LIVE, { phase: 'playing', isChatOpen: true }, 1],
  ['the ended cover', { status: 'ended' }, LIVE, { phase: 'playing', isChatOpen: true }, 1],
  ['a live with no stream yet', DRAFT, { status: 'live' }, { phase: 'waiting' }, 0],
  [
    'the ended cover of a live that stays over',
    { status: 'ended' },
    { status: 'ended' },
    { phase: 'ended', liveEndedTipVisible: false },
    0,
  ],
  ['a live that is over already', DRAFT, { status: 'stopped' }, { phase: 'waiting', liveEndedTipVisible: true }, 0],
  ['a blacklisted viewer', { ...PLAYING, is_black: 1 }, LIVE, { phase: 'blacklisted', liveStreamUrl: '' }, 0],
])('answers the opening notice for %s', async (_, query, record, state, attaches) => {
  const { room, attach, announceOpening } = enter(query, record)
  announceOpening()
  await pass(60_000)
  expect(room).toMatchObject(state)
  expect(attach).toHaveBeenCalledTimes(attaches)
})

describe('a playing room', () => {
  it('attaches again at the daily refresh only when the address has changed', async () => {
    const { fetchRoom, attach } = enter(PLAYING, LIVE)
    await pass(86_000_000)
    // The one attach is for the address the room came with. The server has named the same a.flv
    // since, which must not interrupt the picture.
    expect(attach).toHaveBeenCalledOnce()
    fetchRoom.mockResolvedValue({ ...LIVE, play_url: 'b.flv' })
    await pass(86_000_000)
    expect(attach).toHaveBeenCalledTimes(2)
  })

  it('is not changed by an empty answer', async () => {
    // The record has neither title nor status, so what the query brought has to stand.
    const { room } = enter({ ...PLAYING, title: '血压管理' }, {})
    await pass(1000)
    expect(room).toMatchObject({ topic: '血压管理', sessionStatus: 'live' })
  })

  it('shows the ended tip for one stall only, and for a notice outside the history', async () => {
    const { room, events, machine } = enter(PLAYING, { status: 'ended' })
    // Takes the tip down before each trigger, so that a result shows what this trigger did and not
    // an earlier one.
    const shows = async (trigger: () => unknown) => {
      room.liveEndedTipVisible = false
      await trigger()
      return room.liveEndedTipVisible
    }
    const notice = (replace: boolean) => () => events.emit('chatRow', { id: 'a', liveEndedTip: true }, replace)

    expect(await shows(machine.checkEnded)).toBe(true)
    // The phase stays "playing" although the server says the live has ended; only the chat closes.
    expect(room).toMatchObject({ phase: 'playing', isChatOpen: false })
    // The second check gets the same answer, but the viewer has been told already.
    expect(await shows(machine.checkEnded)).toBe(false)
    // With `replace` set the row counts as history and stays silent; without it, the tip shows
    // even after an earlier one.
    expect(await shows(notice(true))).toBe(false)
    expect(await shows(notice(false))).toBe(true)
  })
})
