/*
 * Runs the call page against a fake phone and checks which signals the peer gets, which toasts and
 * modals appear, and how often the page goes back. `open` parses a query and mounts the page; its
 * `leave` disposes of the scope, which is where a call that has not ended yet sends its last
 * signal.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { beforeEach, expect, it, vi } from 'vitest'
import { usePageShow } from '@/composables/usePageShow'
import { emit } from '@/platform/events'
import { nextTick } from 'vue'
import { storage } from '@/platform/storage'
import { useVoiceCallStore } from '@/store/voiceCall'
import { sleep } from '@/utils/async'
import { asRecord } from '@/utils/loose'
import { nameCaller, readCallQuery, readRtcToken } from './callQuery'
import { useCallPage } from './useCallPage'

// Mocked so that a test can pick up the callback and decide itself when the page shows again.
vi.mock('@/composables/usePageShow')

const ROOM = { channel_name: 'room', channelUid: '7' }
const CALLER = { channelId: 'im:peer', unionId: 'peer' }
const CALLEE = { channelId: 'im:peer', peerUnionId: 'peer', incoming: '1' }

type CallPage = ReturnType<typeof useCallPage>

const open = (query: object) => inPage(() => useCallPage(readCallQuery(query)))
/**
 * Token requests carry no `content`, so the filter leaves the signals to the peer.
 */
const signals = () => phone.requests.map(({ data }) => asRecord(data).content).filter(Boolean)

beforeEach(() => {
  storage.set('token', 1)
  storage.set('Authorization', 'Bearer token')
})

it.each([
  ['a running call', { ...CALLER, ...ROOM }, ['语音通话已结束'], []],
  ['a call that still rings', { ...CALLEE, ...ROOM }, ['语音通话失败'], []],
  ['a call without a room', CALLER, ['语音通话失败'], ['缺少房间信息，无法接听']],
  ['a call without a peer', ROOM, [], []],
])('leaving %s', async (_, query, sent, toasts) => {
  const { leave } = open(query)
  // Gives the token request time to settle. With `rtcQuery` set, disposal ends the call as 'end';
  // without it, as 'failed'.
  await sleep(0)
  leave()
  await sleep(0)
  expect([signals(), phone.toasts]).toEqual([sent, toasts])
  expect(useVoiceCallStore().isCallOpen).toBe(false)
})

it('signals a failed token request once', async () => {
  phone.server = () => ({ status: 400, body: { code: 400, msg: '房间已关闭' } })
  const { leave } = open({ ...CALLER, ...ROOM })
  await vi.waitFor(() => expect(phone.toasts).toContain('加载失败'))
  // The failure has already ended the call, so disposal finds `ended` set and sends no second
  // signal.
  leave()
  await sleep(0)
  expect(signals()).toEqual(['语音通话失败'])
})

it.each([
  ['the server knows', { nickname: '王建国' }, '王建国', ''],
  ['the server does not know', {}, '孙医生', 'a.png'],
])('names a caller that %s', async (_, data, peerName, peerAvatar) => {
  phone.server = () => ({ body: { code: 200, data } })
  const call = readCallQuery({ ...CALLEE, peerName: '孙医生', peerAvatar: 'a.png' })
  await nameCaller(call)
  expect(call).toMatchObject({ peerName, peerAvatar })
})

it('keeps ringing for an invite without a room', async () => {
  const { result, leave } = open(CALLEE)
  await result.accept()
  // Without a user id `accept` returns before it clears `ringing`, and no permission is asked for.
  expect([result.ringing, phone.toasts]).toEqual([true, ['通话信令缺少房间号，请对方重新发起']])
  leave()
  await sleep(0)
})

it('ends a call that still rings long after the caller has given up', async () => {
  vi.useFakeTimers()
  const { result, leave } = open({ ...CALLEE, ...ROOM })
  // The limit is 140 s: at 120 s the page still rings, and by 150 s it has hung up with
  // 'no_answer' on its own.
  await vi.advanceTimersByTimeAsync(120_000)
  expect(result.ringing).toBe(true)
  await vi.advanceTimersByTimeAsync(30_000)
  leave()
  expect([signals(), phone.navigations]).toEqual([['语音通话无人接听'], ['back']])
})

it('starts no call that the peer has ended, and goes back once, before the modal is answered', async () => {
  const { result, leave } = open({ ...CALLER, ...ROOM })
  // Both events arrive while the permissions and the token are still pending. The first ends the
  // call, so the second is ignored and the late token no longer sets `rtcQuery`.
  emit('voiceCallRemoteEnded', { reason: 'busy' })
  emit('voiceCallRemoteEnded', { reason: 'end' })
  await sleep(0)
  expect([result.rtcQuery, phone.modals.map(({ content }) => content)]).toEqual([undefined, ['对方忙线中']])
  expect(phone.navigations).toEqual(['back'])
  leave()
  phone.modals[0]?.close(true)
  await sleep(0)
  expect([signals(), phone.navigations]).toEqual([[], ['back']])
})

it.each([
  ['the peer has ended', (_: CallPage) => emit('voiceCallRemoteEnded', { reason: 'end' }), [], ['通话已结束']],
  ['nobody has answered', (page: CallPage) => page.hangUp(), ['语音通话已结束'], []],
])('ends a call that %s under another page, and leaves once it shows again', async (_, finish, sent, modals) => {
  const call = useVoiceCallStore()
  phone.pages.push({ route: 'call' })
  const { result, leave } = open({ ...CALLER, ...ROOM })
  await vi.waitFor(() => expect(result.rtcQuery).toBeDefined())
  // With another page on top the call still ends at once, but going back has to wait until this
  // page shows again.
  phone.pages.push({ route: 'form' })
  void finish(result)
  await sleep(0)
  expect([result.rtcQuery, call.isCallOpen, phone.navigations]).toEqual([undefined, false, []])
  expect([signals(), phone.modals.map(({ content }) => content)]).toEqual([sent, modals])

  // The next call may ring before this page shows again.
  call.enterCall({ channelId: 'im:third' })
  phone.pages.pop()
  const [[onShow] = []] = vi.mocked(usePageShow).mock.calls
  await onShow?.()
  // A second showing must not go back again, and disposing of the ended page must leave the new
  // call open.
  await onShow?.()
  leave()
  expect([phone.navigations, call.isCallOpen]).toEqual([['back'], true])
})

it('ends with the session', async () => {
  const { result, leave } = open({ ...CALLER, ...ROOM })
  await vi.waitFor(() => expect(result.rtcQuery).toBeDefined())
  useVoiceCallStore().resetOnLogout()
  // The watcher on `isCallOpen` runs in Vue's next flush, not within `resetOnLogout`.
  await nextTick()
  expect(result.rtcQuery).toBeUndefined()
  leave()
  expect(signals()).toEqual([])
})

// With `data: null` the reader falls back to the answer itself, finds no token there and gives an
// empty string.
it.each([
  [{ data: 't' }, 't'],
  [{ data: { data: { rtc_token: 't' } } }, 't'],
  [{ access_token: 't' }, 't'],
  [{ data: null }, ''],
])('finds the token in %j', (answer, token) => expect(readRtcToken(answer)).toBe(token))
