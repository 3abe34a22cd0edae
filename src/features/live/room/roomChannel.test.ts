/*
 * Checks how a room channel joins, signals presence, rejoins and gives up, against the real IM
 * store with its network calls spied on. Connection state is set through the store, and fake
 * timers drive the waiting.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { useWukongImStore } from '@/store/wukongIm'
import { createRoomChannel } from './roomChannel'

const room = { liveId: '1', channelId: 'room-1' }

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('gives up when IM does not connect within twenty seconds', async () => {
  // Not awaited, because the join settles only once the clock below has moved through 40 tries of
  // 500 ms.
  void createRoomChannel(vi.fn()).joinLiveRoomChannel(room, false)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(phone.toasts).toEqual(['IM未连接'])
})

it('signals each leave once, and once more when the page closes', async () => {
  const im = useWukongImStore()
  im.SET_CONNECT_STATUS({ status: 'connected' })
  vi.spyOn(im, 'joinChannel').mockResolvedValue({ channelID: room.channelId, channelType: 2 })
  const signal = vi.spyOn(im, 'sendLivePresenceSignal').mockResolvedValue()
  const channel = createRoomChannel(vi.fn())
  await channel.joinLiveRoomChannel(room, false)
  channel.leaveLiveRoomChannel()
  channel.leaveLiveRoomChannel()
  // The second leave finds nothing joined and stays silent. This one still signals, since the room
  // last visited is remembered after leaving.
  channel.leaveLiveRoomChannel({ forGood: true })
  expect(signal.mock.calls.map(([{ entering }]) => entering)).toEqual([true, false, false])
})

it('joins again after a dropped connection, and before a text that follows a refused join', async () => {
  const im = useWukongImStore()
  const connect = (status: 'connected' | 'disconnected') => im.SET_CONNECT_STATUS({ status })
  connect('connected')
  const sendText = vi.spyOn(im, 'sendText').mockResolvedValue({ fromUID: '', type: 1, content: '' })
  const joinChannel = vi.spyOn(im, 'joinChannel').mockRejectedValue(new Error('直播间已满'))
  const channel = createRoomChannel(vi.fn())
  await channel.joinLiveRoomChannel(room, false)
  await expect(channel.sendText(room.channelId, '在吗', false)).rejects.toThrow('直播间已满')
  expect(sendText).not.toHaveBeenCalled()

  joinChannel.mockResolvedValue({ channelID: room.channelId, channelType: 2 })
  await Promise.all(['在吗', '你好'].map((text) => channel.sendText(room.channelId, text, false)))
  // Join one and the retry before the first text were refused. The two texts then share a third
  // join, as the second finds it already running.
  expect([joinChannel.mock.calls.length, sendText.mock.calls.length]).toEqual([3, 2])

  connect('disconnected')
  // Lets the connection watcher see the drop. Without this pause the status would be back before
  // the watcher ran, and no rejoin would follow.
  await vi.advanceTimersByTimeAsync(0)
  connect('connected')
  await vi.advanceTimersByTimeAsync(0)
  expect(joinChannel).toHaveBeenCalledTimes(4)
})

it('abandons a join that is still waiting when the viewer leaves', async () => {
  const im = useWukongImStore()
  const joinChannel = vi.spyOn(im, 'joinChannel')
  const channel = createRoomChannel(vi.fn())
  void channel.joinLiveRoomChannel(room, false)
  // Leaving makes the waiting join unwanted, so it ends quietly at its next poll, although the
  // connection is up by then.
  channel.leaveLiveRoomChannel()
  im.SET_CONNECT_STATUS({ status: 'connected' })
  await vi.advanceTimersByTimeAsync(20_000)
  expect(joinChannel).not.toHaveBeenCalled()
  expect(phone.toasts).toEqual([])
})
