/*
 * Drives a call through a fake RTC client and fake time, from reading the query to leaving the
 * page. `setUp` catches the listeners that the call hands to its client, so a test can act as the
 * peer by sending a track or a departure. Since the client is created in `start`, the peer can act
 * only after that.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createClock } from '../shared/clock'
import { createCall, formatCallDuration, WAIT_PEER_MS, WAIT_RETURN_MS } from './call'
import { describeQuery, readCallQuery } from './query'
import type { RtcListeners } from './rtc/RtcClient'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function setUp(cameraIds = ['a', 'b', 'c']) {
  // The camera in use is `c`, the last of the default list.
  const camera = { play: vi.fn(), deviceId: () => 'c', listDeviceIds: async () => cameraIds, setDevice: vi.fn() }
  const rtc = { capture: async () => camera, join: vi.fn(), publish: vi.fn(), close: vi.fn(async () => {}) }
  const [leave, onAnswered] = [vi.fn(), vi.fn()]
  const mount = () => ({}) as HTMLElement
  let heard: RtcListeners
  const call = createCall({
    query: readCallQuery('?appId=app&callMode=video'),
    clock: createClock(),
    createRtcClient(listeners) {
      heard = listeners
      return rtc
    },
    mounts: { local: mount, remote: mount },
    onAnswered,
    leave,
  })
  const hearPeer = () => heard.track({ kind: 'audio', play: vi.fn() })
  return { ...call, rtc, camera, onAnswered, leave, hearPeer, losePeer: (hungUp: boolean) => heard.peerLeft(hungUp) }
}

it('reads its query, and keeps the secrets out of the log', () => {
  // A plus sign stays in the token but becomes a space in the name. Both secrets contain `cret`,
  // so one pattern finds either of them in the log text.
  const query = readCallQuery('?appId=secret&uid=105&token=se+cret%3D&peerName=周+小禾')
  expect(query).toMatchObject({ uid: 105, token: 'se+cret=', peerName: '周 小禾', isVideo: false })
  expect(describeQuery(query)).not.toMatch(/cret/)
  // A broken escape gives an empty token instead of throwing, and missing fields take their
  // defaults.
  expect(readCallQuery('?token=%E0')).toMatchObject({ uid: 1, token: '', peerName: '对方' })
})

it('gives up on a peer who never comes', async () => {
  const { start, state, rtc, leave } = setUp()
  await start()
  // One millisecond before the limit the call still waits.
  await vi.advanceTimersByTimeAsync(WAIT_PEER_MS - 1)
  expect(state.status).toBe('等待对方加入…')
  await vi.advanceTimersByTimeAsync(1)
  expect(state.status).toBe('对方未接听，已结束')
  expect(rtc.close).toHaveBeenCalledBefore(leave)
})

it('counts from the peer’s first track, and waits no more', async () => {
  const { start, state, hearPeer, onAnswered, leave } = setUp()
  await start()
  hearPeer()
  await vi.advanceTimersByTimeAsync(5000)
  // A second track must neither restart the count nor announce the answer again: 5 seconds and 75
  // minutes give 75:05.
  hearPeer()
  await vi.advanceTimersByTimeAsync(75 * 60_000)
  expect([state.status, formatCallDuration(state.seconds)]).toEqual(['通话中…', '75:05'])
  expect(onAnswered).toHaveBeenCalledOnce()
  expect(leave).not.toHaveBeenCalled()
})

it('joins nothing after an early hang-up, and leaves although the network hangs', async () => {
  const { start, hangup, rtc, leave } = setUp()
  // Closing never settles here, so only the limit on waiting for it lets the call leave.
  rtc.close.mockReturnValue(new Promise(() => {}))
  // Not awaited, so the hang-up comes while the microphone is still being opened. The steps after
  // that see the ended call and skip joining.
  void start()
  void hangup()
  await vi.advanceTimersByTimeAsync(WAIT_PEER_MS)
  expect(rtc.join).not.toHaveBeenCalled()
  expect(leave).toHaveBeenCalledOnce()
})

it('ends when the peer hangs up, and waits a while for one who has lost the network', async () => {
  const { start, state, hearPeer, losePeer, leave } = setUp()
  await start()
  hearPeer()
  losePeer(false)
  expect(state.status).toBe('对方网络中断，等待恢复…')
  // The peer returns one millisecond before the limit. The full wait that follows shows that the
  // old timer was cancelled.
  await vi.advanceTimersByTimeAsync(WAIT_RETURN_MS - 1)
  hearPeer()
  expect(state.status).toBe('通话中…')
  await vi.advanceTimersByTimeAsync(WAIT_RETURN_MS)
  expect(leave).not.toHaveBeenCalled()

  losePeer(false)
  await vi.advanceTimersByTimeAsync(WAIT_RETURN_MS)
  // The call has already ended by time-out, so this departure must not make it leave a second
  // time.
  losePeer(true)
  expect(leave.mock.calls).toEqual([['callNavigateBack']])

  const other = setUp()
  await other.start()
  other.losePeer(true)
  // No time needs to pass, but the pending promises of the clean-up must settle before `leave` is
  // called.
  await vi.advanceTimersByTimeAsync(0)
  expect(other.leave.mock.calls).toEqual([['callPeerLeft']])
})

it('shows why it could not join', async () => {
  const { start, state, rtc } = setUp()
  // `start` catches the failure and shows its message, so awaiting it does not throw.
  rtc.join.mockRejectedValue(new Error('令牌无效'))
  await start()
  expect(state.status).toBe('连接失败：令牌无效')
})

it('switches from the last camera to the first, or says for a moment why not', async () => {
  const [three, one] = [setUp(), setUp(['c'])]
  // Flipping needs the camera that `start` opens, so it comes after. From `c` the choice wraps
  // round to `a`; with a single camera a notice appears for 1800 ms.
  for (const { start, flipCamera } of [three, one]) await start().then(flipCamera)
  expect(three.camera.setDevice).toHaveBeenCalledWith('a')
  expect(one.state.notice).toBe('仅检测到一台摄像头')
  await vi.advanceTimersByTimeAsync(1800)
  expect(one.state.notice).toBe('')
})
