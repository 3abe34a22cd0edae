/*
 * Exercises the broadcasting page's logic without a device: the stream from start to stop, the end
 * of a live left running, the room notices, the push address and the stage height. Fake timers
 * stand in for waiting, so most expectations depend on exact milliseconds. `phone` records
 * requests, toasts and modals, and its `server` is replaced in mid-test to change how the next
 * requests are answered.
 */
import { phone } from '@testing/phone'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { useWukongImStore } from '@/store/wukongIm'
import { sleep } from '@/utils/async'
import { deferred, inPage } from '../../../../tests/unit/scope'
import { findPushUrl, toRoomFacts } from './record'
import { followRoomNotices } from './roomNotices'
import { fixedStageHeight } from './stageHeight'
import { endLeftLive } from './streamNotices'
import { useStream } from './useStream'

let lives = 0

/**
 * Reactive, because the tests change `ended`, `loaded` and `channelId` under a running stream.
 * Each room gets a live id of its own.
 */
const createRoom = () =>
  reactive({
    ...toRoomFacts({ id: ++lives, pharmacy_id: 1, room_id: 'group' }),
    bindId: '95',
    counters: { viewed: 0, online: 0, heat: 0 },
    loaded: true,
    ended: false,
    isManager: true,
  })

describe('the stream', () => {
  // The async variant also lets pending promises run between timers, which the chained requests
  // need.
  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
  // Reduces the requests to the order of open ("resume") and stop ("close") notices; other
  // addresses add nothing to the list.
  const notices = () => phone.requests.flatMap(({ url }) => /resume|close/.exec(url) ?? [])

  function setUp() {
    const [start, restart] = [vi.fn(async () => {}), vi.fn(async () => {})]
    const pusher = { start, restart, moveTo: vi.fn(), switchCamera: vi.fn(), close: vi.fn() }
    vi.spyOn(device.pusher, 'refusal').mockReturnValue(undefined)
    const create = vi.spyOn(device.pusher, 'create').mockReturnValue(pusher)
    // Calls the third argument that `device.pusher.create` was given last, so it does nothing
    // before a pusher exists.
    const loseStream = () => create.mock.lastCall?.[2]()
    const room = createRoom()
    const measure = async () => ({ top: 0, left: 0, width: 390, height: 400 })
    const refreshRoom = vi.fn()
    const { result: stream, leave } = inPage(() => useStream(room, { refreshRoom, measure }))
    return { pusher, room, stream, leave, loseStream, refreshRoom }
  }

  beforeEach(() => {
    vi.useFakeTimers()
    storage.set('Authorization', 'bearer')
    phone.server = () => ({ body: { data: { push_url: 'rtmp://push' } } })
  })

  // The start is held open by a deferred promise, so the page goes away or the live ends in
  // exactly that gap. When the start then succeeds, the camera must be closed and no notice sent.
  it.each(['left', 'ended'])('opens no live when the page was %s during the start', async (how) => {
    const { pusher, room, stream, leave } = setUp()
    const started = deferred<void>()
    pusher.start.mockReturnValue(started.promise)
    void stream.goLive()
    await pass(320)

    if (how === 'left') leave()
    else room.ended = true
    started.resolve()
    await pass(5000)
    expect([pusher.close.mock.calls.length, notices(), stream.phase]).toEqual([1, [], 'stopped'])
  })

  it('starts once, stops once, and turns the camera off after 3 s without an answer', async () => {
    const { pusher, stream, leave } = setUp()
    void Promise.all([stream.goLive(), stream.goLive()])
    await pass(320 + 1000)
    expect(stream.seconds).toBe(1)

    // From here on no request is answered, so only the time limit can close the pusher: still open
    // at 2999 ms, closed at 3000.
    phone.server = () => new Promise(() => {})
    void Promise.all([stream.stop(), stream.stop()])
    await pass(2999)
    expect(pusher.close).not.toHaveBeenCalled()
    await pass(1)
    expect(pusher.close).toHaveBeenCalledOnce()
    leave()
    await pass(0)
    // Leaving after the stop must not send a second stop notice.
    expect(notices()).toEqual(['resume', 'close'])
  })

  it('loads a room that could not be had before, and looks at it once a minute while on air', async () => {
    const { room, stream, refreshRoom } = setUp()
    room.loaded = false
    await stream.goLive()
    expect([phone.toasts, stream.phase]).toEqual([['加载失败'], 'ready'])

    refreshRoom.mockImplementation(() => (room.loaded = true))
    void stream.goLive()
    await pass(5000)
    expect(stream.phase).toBe('pushing')
    // Forgets the call that loaded the room, leaving only the checks on air: two in 120 s.
    refreshRoom.mockClear()
    await pass(120_000)
    expect(refreshRoom).toHaveBeenCalledTimes(2)
  })

  it('gives a start up that is never answered, and can be tried again', async () => {
    const { pusher, stream } = setUp()
    pusher.start.mockReturnValue(new Promise(() => {}))
    void stream.goLive()
    // 320 ms is what the other tests allow for reaching the start; the remaining 20 s are the wait
    // for its answer.
    await pass(20_320)
    expect([phone.toasts, stream.phase, pusher.close.mock.calls.length]).toEqual([['开始推流失败'], 'ready', 1])
  })

  it('takes a lost stream up again until the live is stopped', async () => {
    const { pusher, stream, loseStream } = setUp()
    void stream.goLive()
    await pass(320)
    // The first attempt fails, the second never settles, and the third falls back to the default
    // mock and succeeds. Reporting the loss twice must not double the attempts: 14 s later there
    // are two, not more.
    pusher.restart.mockRejectedValueOnce(new Error('offline')).mockReturnValueOnce(new Promise(() => {}))
    loseStream()
    loseStream()
    await pass(14_000)
    expect([pusher.restart.mock.calls.length, stream.isLost]).toEqual([2, true])
    await pass(60_000)
    expect([pusher.restart.mock.calls.length, stream.isLost]).toEqual([3, false])

    // Stopping right after a loss must cancel the recovery, so the count stays at three.
    loseStream()
    void stream.stop()
    await pass(60_000)
    expect(pusher.restart).toHaveBeenCalledTimes(3)
  })

  it('takes a lost stream up again over a network that needs ten seconds for it', async () => {
    const { pusher, stream, loseStream } = setUp()
    void stream.goLive()
    await pass(320)
    pusher.restart.mockImplementation(async () => {
      // Remembers which attempt this is. If another begins within its ten seconds, this one fails,
      // so a retry that comes too early would keep the stream lost for good.
      const own = pusher.restart.mock.calls.length
      await sleep(10_000)
      if (pusher.restart.mock.calls.length > own) throw new Error('broken off')
    })
    loseStream()
    await pass(60_000)
    expect(stream.isLost).toBe(false)
  })

  it('ends the live when the page unloads, without a room id if none is to be had', async () => {
    const { room, stream, leave } = setUp()
    // Without a channel id no open notice goes out, yet the stop notice still does.
    room.channelId = ''
    void stream.goLive()
    await pass(320)
    leave()
    await pass(0)
    expect(notices()).toEqual(['close'])
  })

  it('repeats the open notice until the anchor stops, and then the stop notice until it has arrived', async () => {
    const { stream, leave } = setUp()
    void stream.goLive()
    await pass(300)
    phone.server = () => ({ status: 500 })
    await pass(7000)
    expect(notices()).toEqual(['resume', 'resume', 'resume'])

    leave()
    await pass(7000)
    expect(notices().slice(3)).toEqual(['close', 'close', 'close'])
    phone.server = () => ({})
    await pass(60_000)
    // Seven is three open notices, three failed stop notices and the one that got through, after
    // which repeating ends. None of the failures may raise a modal.
    expect([notices().length, phone.modals]).toEqual([7, []])
  })

  // After a refusal the live's record decides: with status "live" the anchor is told nothing, with
  // "draft" a modal warns that viewers may not see the broadcast.
  it.each([
    ['live', []],
    ['draft', ['开播通知未送达，观众可能看不到直播，请联系管理员']],
  ])('tells of a refused open notice by the record, here "%s"', async (status, told) => {
    const { stream } = setUp()
    void stream.goLive()
    await pass(300)
    phone.server = ({ url }) => (url.includes('resume') ? { status: 400, body: { code: 400 } } : { body: { status } })
    await pass(100)
    expect(phone.modals.map(({ content }) => content)).toEqual(told)
  })

  // A failed request and a blank address give different messages, but both lead back to "ready".
  it.each([
    [{ status: 500 }, '获取推流地址失败'],
    [{ body: { data: { push_url: ' ' } } }, '未获取到推流地址'],
  ])('is ready again after the answer %j', async (answer, told) => {
    const { stream } = setUp()
    phone.server = () => answer
    await stream.goLive()
    expect([phone.toasts, stream.phase]).toEqual([[told], 'ready'])
  })
})

it('ends a live that was left running once its anchor has signed in again, be it with the other account', async () => {
  vi.useFakeTimers()
  const anchor = { id: 1, union_id: 'wechat', phone_user_id: 101 }
  const live = { bindId: '95', liveId: '7', channelId: 'group', isStopping: true, anchor }
  storage.set('live_on_air', live)
  storage.set('Authorization', 'bearer')
  phone.server = () => ({ body: { data: { title: '直播', status: 'live' } } })
  void endLeftLive()
  // Nobody and a stranger must trigger nothing, which the check at the top of the next round
  // confirms. The last user has another `id` than the anchor but the same `phone_user_id`, 101,
  // and that match ends the live.
  for (const user of [null, { id: 2, phone_user_id: 102 }, { id: 101, phone_user_id: 101 }]) {
    expect(phone.requests).toEqual([])
    useUserStore().SET_USERINFO(user)
    await vi.advanceTimersByTimeAsync(2000)
  }
  expect(phone.requests.at(-1)?.url).toContain('/close/7')
})

it("leaves once for somebody else's opening, and not for its own or one that came while on air", () => {
  Object.assign(useWukongImStore(), { uid: 'im:me' })
  // Only the first call of `isPushing` says true, so notice "1" arrives on air and its repeat does
  // not. The repeat is still ignored, since that id has been dealt with. Notice "2" is the user's
  // own despite the different case of the uid.
  const parts = { isPushing: vi.fn().mockReturnValueOnce(true), leaveForViewer: vi.fn(), reload: vi.fn() }
  const onRow = followRoomNotices(createRoom(), parts)
  const open = (id: string, by: string) => onRow({ id, liveOpenedByOtherTip: true, liveOpenInitiatorUid: by })

  open('1', 'system')
  open('1', 'system')
  open('2', 'IM:me')
  expect(parts.leaveForViewer).not.toHaveBeenCalled()
  open('3', 'im:other')
  open('3', 'im:other')
  expect(parts.leaveForViewer).toHaveBeenCalledOnce()
})

it('finds the push address at any depth', () => {
  const answers = [
    { push_url: 'a' },
    { data: { push_url: ' b ', data: { title: 't' } } },
    { data: { data: { push_url: 'c' } } },
    null,
  ]
  // Blanks around an address are trimmed, and an answer without one gives an empty text.
  expect(answers.map(findPushUrl)).toEqual(['a', 'b', 'c', ''])
})

it('fixes the height of the stage on iOS', () => {
  const screen = { width: 375, height: 812, statusBar: 44, bottomInset: 34 }
  expect([fixedStageHeight('more', screen), fixedStageHeight('users', screen)]).toEqual([93, 80])
})
