/*
 * Runs the room channel in a page against the IM store, with joining, presence signals and sending
 * replaced by spies and the clock faked. Each test enters a room through setUp, then plays the
 * server and the connection by hand: it drops and restores the connection, refuses or delays joins
 * and pushes messages. The results are read from the calls that come out, which are joins, toasts,
 * presence signals and delivered batches. Pauses depend on Math.random, so a test that checks
 * exact times fixes it first.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { deferred, inPage } from '@testing/scope'
import type { ImChannel } from '@/api/types/im'
import { useWukongImStore } from '@/store/wukongIm'
import { useRoomChannel } from './useRoomChannel'

const room = { liveId: '1', channelId: 'room-1', managerView: false }

/**
 * Even zero milliseconds let settled promises run their callbacks, so a bare call means "let the
 * join finish".
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/** A room with one line of history. `refuses` makes the server refuse the joins. */
function setUp({ connected = true } = {}) {
  const im = useWukongImStore()
  const connect = (isUp = true) => im.SET_CONNECT_STATUS({ status: isUp ? 'connected' : 'disconnected' })
  if (connected) connect()
  const say = (messageSeq: number) => im.PUSH_MESSAGE({ type: 1, messageSeq, fromUID: 'im:a', content: '你好' })
  const join = vi.spyOn(im, 'joinChannel').mockImplementation(async ({ channelID }) => {
    const channel: ImChannel = { channelID, channelType: 2 }
    im.SET_CURRENT_CHANNEL(channel)
    im.CLEAR_MESSAGES()
    // Without this step the line would be pushed before joinChannel has returned, when no join
    // counts as under way yet. This way it is held back and comes with the history batch.
    await pass()
    say(1)
    return channel
  })
  const refuses = (times: number) => {
    // A refused join skips the fake above, so it neither sets the current channel nor touches the
    // list. Once the refusals are used up, joins succeed again.
    for (let left = times; left > 0; left--) join.mockRejectedValueOnce(new Error('直播间已满'))
  }
  const signal = vi.spyOn(im, 'sendLivePresenceSignal').mockResolvedValue()
  const sendText = vi.spyOn(im, 'sendText').mockResolvedValue({ fromUID: '', type: 1, content: '' })
  const [deliver, onRejoined] = [vi.fn(), vi.fn()]
  const { result: channel, leave } = inPage(() => useRoomChannel(deliver, { onRejoined }))
  return {
    im,
    connect,
    say,
    join,
    refuses,
    sendText,
    onRejoined,
    channel,
    leave,
    presence: () => signal.mock.calls.map(([{ entering }]) => entering),
    // A pair such as [true, 1] is a batch that replaces the list with one row; [false, 1] adds one
    // row.
    batches: () => deliver.mock.calls.map(([{ replace, messages }]) => [replace, messages.length]),
  }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('waits for the connection, says after twenty seconds that there is none, and joins when it comes', async () => {
  const { channel, connect, join } = setUp({ connected: false })
  channel.joinLiveRoomChannel(room)
  await pass(20_000)
  expect([phone.toasts, join.mock.calls.length]).toEqual([['IM未连接'], 0])
  connect()
  await pass()
  expect(join).toHaveBeenCalledOnce()
})

it('goes on trying with growing pauses, tells of the first refusal only, and asks for what was missed', async () => {
  vi.spyOn(Math, 'random').mockReturnValue(1)
  const { channel, join, refuses, onRejoined, batches } = setUp()
  refuses(4)
  channel.joinLiveRoomChannel(room)
  const tries = []
  // With random at 1 each wait is the full pause: 4 seconds, then 8, 16 and 32. The fifth join
  // succeeds, so the last ten minutes add none.
  for (const ms of [0, 4000, 8000, 16_000, 32_000, 600_000]) {
    await pass(ms)
    tries.push(join.mock.calls.length)
  }
  expect(tries).toEqual([1, 2, 3, 4, 5, 5])
  expect(phone.toasts).toEqual(['直播间已满'])
  // The first refusal has turned the state from joining to lost, so even the first success counts
  // as a return.
  expect([batches(), onRejoined.mock.calls.length]).toEqual([[[true, 1]], 1])
})

it('keeps the old lines and adds to them while the joins after a drop fail', async () => {
  const { channel, im, connect, say, join, refuses, onRejoined, batches } = setUp()
  channel.joinLiveRoomChannel(room)
  await pass()
  expect(onRejoined).not.toHaveBeenCalled()

  refuses(1)
  // Half of the first pause of 4000 ms is 2000, so the second join goes out at 2000 ms and not at
  // 1999.
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  connect(false)
  connect()
  await pass(1999)
  expect(join, 'not in the same second as everybody').toHaveBeenCalledOnce()
  await pass(1)
  im.CLEAR_MESSAGES()
  say(2)
  await pass(4000)
  expect(batches()).toEqual([
    [true, 1],
    [false, 1],
    [true, 1],
  ])
  expect([join.mock.calls.length, onRejoined.mock.calls.length, phone.toasts]).toEqual([3, 1, []])
})

it('does not wait longer for a connection that has come and gone a few times', async () => {
  vi.spyOn(Math, 'random').mockReturnValue(1)
  const { channel, connect, join } = setUp()
  channel.joinLiveRoomChannel(room)
  await pass()
  for (let drops = 0; drops < 5; drops++) {
    connect(false)
    await pass(1000)
    connect()
    await pass(1000)
  }
  // Each reconnection starts the 4000 ms anew, and the last one was a second ago, so three more
  // seconds complete it. Had the drops doubled the pause, the second join would still be waiting.
  await pass(3000)
  expect(join).toHaveBeenCalledTimes(2)
})

it('brings what is said in a group whose history cannot be loaded', async () => {
  const { channel, im, say, refuses, batches } = setUp()
  refuses(1)
  channel.joinLiveRoomChannel(room)
  im.SET_CURRENT_CHANNEL({ channelID: room.channelId, channelType: 2 })
  say(5)
  await pass()
  expect(batches()).toEqual([])
  // Message 5 was in the list when the refusal came, so it was read without being delivered.
  // Message 6 comes after that reading and is news.
  say(6)
  expect(batches()).toEqual([[false, 1]])
})

it('takes for news nothing that was said while the viewer was away', async () => {
  const { channel, im, connect, say, join, batches } = setUp()
  channel.joinLiveRoomChannel(room)
  await pass()
  channel.leaveLiveRoomChannel()

  // The phone wakes up: a join goes out before the connection is found to be lost, and its history comes after that.
  join.mockReturnValueOnce(deferred<ImChannel>().promise)
  channel.joinLiveRoomChannel(room)
  im.SET_CURRENT_CHANNEL({ channelID: room.channelId, channelType: 2 })
  connect(false)
  connect()
  // The reconnection has abandoned the pending join, so that no longer holds the line back. What
  // does is that leaving dropped the reading and no join has ended since.
  say(2)
  expect(batches()).toEqual([[true, 1]])
})

it('takes no notice of a join that has been overtaken, whenever it ends', async () => {
  const { channel, join, onRejoined, presence, batches } = setUp()
  const [late, refused] = [deferred<ImChannel>(), deferred<ImChannel>()]
  join.mockReturnValueOnce(late.promise).mockReturnValueOnce(refused.promise)
  channel.joinLiveRoomChannel(room)
  channel.leaveLiveRoomChannel()
  channel.joinLiveRoomChannel(room)
  channel.leaveLiveRoomChannel()
  late.resolve({ channelID: room.channelId, channelType: 2 })
  refused.reject(new Error('直播间已满'))
  await pass(600_000)
  // Both signals come from the two leaves. A true among them would mean that the late success had
  // still been taken for an entry.
  expect([presence(), batches(), phone.toasts]).toEqual([[false, false], [], []])

  // Whoever left before the first join had succeeded has missed something all the same.
  channel.joinLiveRoomChannel(room)
  await pass()
  expect(onRejoined).toHaveBeenCalledOnce()
})

it('joins at once for a text, and sends it only from inside', async () => {
  const { channel, join, refuses, sendText } = setUp()
  refuses(2)
  channel.joinLiveRoomChannel(room)
  await pass()
  await expect(channel.sendText('在吗', false)).rejects.toThrow('直播间已满')
  expect(sendText).not.toHaveBeenCalled()
  // The first text starts the third join and the second waits for the same one, hence three joins
  // for two texts.
  await Promise.all(['在吗', '你好'].map((text) => channel.sendText(text, false)))
  expect([join.mock.calls.length, sendText.mock.calls.length]).toEqual([3, 2])
})

it('leaves the channel to a page on top', async () => {
  const { channel, connect, join } = setUp()
  channel.joinLiveRoomChannel(room)
  await pass()
  phone.pages.push({ route: 'pages/message/chat' })
  connect(false)
  connect()
  // The timer set by the reconnection fires once, finds another page on top and sets no new one.
  await pass(600_000)
  expect(join).toHaveBeenCalledOnce()
})

it('signals each leave once, and once more when the page closes', async () => {
  const { channel, presence, leave } = setUp()
  channel.joinLiveRoomChannel(room)
  await pass()
  channel.leaveLiveRoomChannel()
  channel.leaveLiveRoomChannel()
  leave()
  expect(presence()).toEqual([true, false, false])
})
