/*
 * Drives the playback with a bare EventTarget in place of the video element and a mock in place of
 * the stream players, so a test decides what happens by firing element events, calling an opened
 * stream's listeners and moving the clock. The number of `openStream` calls counts the attaches,
 * and `masks` tells what would show over the picture. Timers are faked before each test, since the
 * outcome hangs on timers and promises together.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { sleep } from '@/utils/async'
import { createClock } from '../../shared/clock'
import { readLivePlayerQuery } from '../page/entry'
import { createRoomState } from '../room/state'
import { createPlayback } from './playback'
import type { OpenStream } from './streamPlayers'
import { isFlvUrl } from './streamUrl'

/**
 * The async variant also lets promises settle, so `pass(0)` is enough for the answer of
 * `checkEnded` to reach the masks.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

function setUp(streamUrl = 'a.flv') {
  const element = { play: vi.fn(async () => {}), pause: vi.fn(), load: vi.fn(), removeAttribute: vi.fn() }
  // The endless duration marks a live for `catchUp`. `paused` is undefined and counts as not
  // paused, which `onDeadStream` needs to attach again.
  const video = Object.assign(new EventTarget(), element, { duration: Infinity, currentTime: 0 })
  // With `currentTime` at 0 the lag is exactly 60 seconds, not above the limit for FLV, so "play"
  // seeks to 60 and does not attach again.
  const openStream = vi.fn<OpenStream>(() => ({ livePosition: () => 60, destroy: vi.fn() }))
  const [toast, checkEnded] = [vi.fn(), vi.fn(async () => false)]
  const playback = createPlayback({
    room: createRoomState(readLivePlayerQuery(`?status=live&streamUrl=${streamUrl}`)),
    clock: createClock(),
    video: video as unknown as HTMLVideoElement,
    watchTime: {
      onLiveStreamReceiving: vi.fn(),
      onStreamLost: vi.fn(),
      onVideoPlaying: vi.fn(),
      onVideoPaused: vi.fn(),
    },
    openStream,
    toast,
    checkEnded,
  })
  const fire = (...names: string[]) => names.forEach((name) => video.dispatchEvent(new Event(name)))
  // Each attach has its own listeners: -1 takes the latest, 0 the first.
  const fail = (attach = -1) => openStream.mock.calls.at(attach)?.[2].onError()
  return { playback, masks: playback.masks, video, openStream, toast, checkEnded, fire, fail }
}

beforeEach(() => void vi.useFakeTimers())

it.each([
  ['https://cdn/a.FLV?sign=1#x', true],
  ['https://cdn/a.m3u8?from=a.flv', false],
])('takes %s for FLV: %s', (url, isFlv) => expect(isFlvUrl(url)).toBe(isFlv))

it('retries once in silence, and again only after the stream has really played', async () => {
  const { playback, masks, openStream, fire, fail } = setUp()
  playback.reattachLiveStream()
  fail()
  await pass(600)
  expect(openStream).toHaveBeenCalledTimes(2)

  // The second attach has replaced this stream, so its late error must not use up a try.
  fail(0)
  expect(masks.status).toBe('loading')
  // "play" hides the masks but leaves the retry count at 1, so the next failure leads to `giveUp`
  // and not to another silent retry.
  fire('play')
  fail()
  await pass(0)
  fire('waiting', 'pause')
  expect(masks).toEqual({ status: 'failed', bigPlay: false })

  // "playing" sets the count back to 0, which earns this failure a silent retry again.
  fire('playing')
  fail()
  expect(masks.status).toBe('loading')
})

it('opens a broken stream again by itself from time to time, but none that plays or whose live is over', async () => {
  const { playback, masks, openStream, checkEnded, fire, fail } = setUp()
  async function breakDown() {
    fail()
    await pass(600)
    fail()
    await pass(0)
  }
  playback.reattachLiveStream()
  await breakDown()
  expect(masks.status).toBe('failed')
  // The pause is drawn between 10 and 20 seconds, so 20 cover the longest one.
  await pass(20_000)
  expect(openStream).toHaveBeenCalledTimes(3)
  fail()
  // The failure just before has set another timer. It finds the status "hidden" instead of
  // "failed" when it fires, and attaches nothing.
  fire('playing')
  await pass(20_000)
  expect(openStream).toHaveBeenCalledTimes(3)

  // The count is 0 again, so the silent retry makes the fourth attach. The answer then hides the
  // masks, and the later timer has nothing to do.
  checkEnded.mockResolvedValue(true)
  await breakDown()
  await pass(60_000)
  expect(openStream).toHaveBeenCalledTimes(4)
})

it('does not come back by a pending retry once it has been stopped', async () => {
  const { playback, openStream, fail } = setUp()
  playback.reattachLiveStream()
  fail()
  playback.stop()
  await pass(1000)
  expect(openStream).toHaveBeenCalledOnce()
})

it('shows the play button when even muted autoplay is refused, and the failure when its tap is', async () => {
  const { playback, masks, video } = setUp()
  // The mock rejects the try with sound and the muted one alike. Only this error name counts as a
  // refusal.
  video.play.mockRejectedValue(new DOMException('', 'NotAllowedError'))
  playback.reattachLiveStream()
  await pass(0)
  expect(masks).toEqual({ status: 'hidden', bigPlay: true })
  await playback.playWithSound()
  expect(masks).toEqual({ status: 'failed', bigPlay: false })
})

it.each([
  ['runs', false, 'failed'],
  ['is over', true, 'hidden'],
])('asks at the end of an HLS stream, without a silent retry, whether the live %s', async (_, hasEnded, status) => {
  const { playback, masks, openStream, checkEnded, fire } = setUp('a.m3u8')
  checkEnded.mockResolvedValue(hasEnded)
  playback.reattachLiveStream()
  fire('playing', 'ended')
  // Longer than the 600 ms of a silent retry, which would have made a second attach by now.
  await pass(1000)
  expect([masks.status, openStream.mock.calls.length]).toEqual([status, 1])
})

it('offers the retry when the server does not say within three seconds whether the live is over', async () => {
  const { playback, masks, checkEnded, fire } = setUp('a.m3u8')
  // The answer would take 10 seconds. The race ends at 3000 ms with undefined, which is treated
  // like "not ended".
  checkEnded.mockReturnValue(sleep(10_000).then(() => false))
  playback.reattachLiveStream()
  fire('playing', 'ended')
  await pass(2999)
  expect(masks.status).toBe('loading')
  await pass(1)
  expect(masks.status).toBe('failed')
})

it('leaves a stream alone that plays again while the server is asked', async () => {
  const { playback, masks, checkEnded, fire } = setUp('a.m3u8')
  checkEnded.mockReturnValue(sleep(500).then(() => false))
  playback.reattachLiveStream()
  fire('ended')
  // Attaching again cancels the end check, so the answer at 500 ms cannot put "failed" over a
  // playing picture.
  await playback.retry()
  fire('playing')
  await pass(500)
  expect(masks.status).toBe('hidden')
})

// The present lies at 60. From 20 the lag is 40 seconds, so it seeks; from 58 it is 2, within the
// 3 that are tolerated. A finite duration gives no present, and the position stays.
it.each([
  ['a live', { currentTime: 20 }, 60],
  ['a live that has hardly moved on', { currentTime: 58 }, 58],
  ['a recording', { currentTime: 20, duration: 90 }, 20],
])('plays %s on from the right place after a pause', (_, paused, position) => {
  const { playback, video, fire } = setUp()
  playback.reattachLiveStream()
  fire('pause')
  Object.assign(video, paused)
  fire('play')
  expect(video.currentTime).toBe(position)
})

it.each([
  ['a.flv', 2],
  ['a.m3u8', 1],
])('loads %s anew after minutes of pause if its player has stopped loading by then', (url, attaches) => {
  const { playback, video, openStream, fire } = setUp(url)
  // From 20 to 100 the lag is 80 seconds, above the limit of 60: FLV attaches again, while HLS
  // only seeks.
  openStream.mockReturnValue({ livePosition: () => 100, destroy: vi.fn() })
  playback.reattachLiveStream()
  video.currentTime = 20
  fire('play')
  expect(openStream).toHaveBeenCalledTimes(attaches)
})

it('opens a stalled stream anew until it plays, and leaves a slow network more time for that each time', async () => {
  const { playback, masks, openStream, fire } = setUp()
  async function stall(ms: number) {
    fire('play', 'waiting')
    await pass(ms)
    return [masks.status, openStream.mock.calls.length]
  }
  playback.reattachLiveStream()
  fire('playing')
  // The patience starts at 20 seconds and grows by 20 with each attach it causes. So 21 seconds
  // hold one attach, the next wait of 40 is not reached in 39, and 101 hold the waits of 40 and
  // 60. "playing" brings it back to 20.
  expect(await stall(21_000)).toEqual(['loading', 2])
  expect(await stall(39_000)).toEqual(['loading', 2])
  expect(await stall(101_000)).toEqual(['loading', 4])
  fire('playing')
  expect(await stall(21_000)).toEqual(['loading', 5])
})

it('says so when the web view cannot play FLV', () => {
  const { playback, masks, openStream, toast } = setUp()
  openStream.mockReturnValue(undefined)
  playback.reattachLiveStream()
  expect(masks.status).toBe('unsupported')
  expect(toast).toHaveBeenCalledOnce()
})

it('asks after the room only during a long stall', async () => {
  const { checkEnded, fire } = setUp()
  fire('waiting')
  await pass(4900)
  // This comes 100 ms before the stall would count as long, and the wait starts over. The next 10
  // seconds hold two questions, at 5 and at 10.
  fire('playing', 'waiting')
  await pass(10_000)
  fire('playing')
  await pass(60_000)
  expect(checkEnded).toHaveBeenCalledTimes(2)
})
