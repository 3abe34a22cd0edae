/*
 * Runs the IM store on the real client library against a sandbox server, with real sockets and
 * forwarded HTTP requests. The sandbox starts once, while its state, the store and the phone's
 * hooks are set up anew before each test, and the session is destroyed afterwards. Tests act
 * through the store or make the server post, drop or kick, then poll until the effect arrives.
 * Fake timers cover just the functions named, because sockets and promises must go on working in
 * real time.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { watch } from 'vue'
import { WKSDK } from 'wukongimjssdk'
import { WebSocket } from 'ws'
import { phone } from '@testing/phone'
import { storage } from '@/platform/storage'
import { ignore, sleep } from '@/utils/async'
import { readContent } from '@/utils/imMessage'
import { withQuery } from '@/utils/url'
import { failNext, holdNext } from '../../../sandbox/core/faults'
import { resetState } from '../../../sandbox/core/state'
import { requestsTo } from '../../../sandbox/core/traffic'
import * as server from '../../../sandbox/im'
import { connections, deliver } from '../../../sandbox/im/connections'
import { packet, u8 } from '../../../sandbox/im/wire'
import { signIn, userOf, type Account } from '../../../sandbox/seed/account/users'
import { startSandbox, type Sandbox } from '../../../sandbox/server'
import { useWukongImStore } from '.'
import { useVoiceCallStore } from '../voiceCall'

// The store on the real client library, over real sockets to the sandbox's IM server.
vi.unmock('@/platform/im/client')

const ROOM = { channelID: 'room-7', channelType: 2 }
const CHAT = { channelID: 'im:union-5', channelType: 1 }
const UNKNOWN_TYPE = 15

let sandbox: Sandbox
let im: ReturnType<typeof useWukongImStore>

/** A socket that has died without a word: nothing comes through it any more. */
let deadSocket: WebSocket | undefined
/**
 * The socket opened last, which a test can declare dead. The mark is compared by identity, so a
 * replacement socket delivers messages again without the mark being reset.
 */
let lastSocket: WebSocket | undefined

/**
 * Gives a ws socket the shape of the one that uni.connectSocket returns. Whether the socket is
 * dead is asked at each message, so an open connection can be cut off in the middle of a test.
 */
function connectSocket({ url }: { url: string }) {
  const socket = new WebSocket(url)
  lastSocket = socket
  return {
    onOpen: (listener: () => void) => socket.on('open', listener),
    onClose: (listener: () => void) => socket.on('close', listener),
    onError: (listener: () => void) => socket.on('error', listener),
    onMessage: (listener: (event: object) => void) =>
      socket.on('message', (data) => socket !== deadSocket && listener({ data })),
    // ws throws on a send while it is still connecting, so data for a socket that is not open is
    // dropped here.
    send: ({ data }: { data: ArrayBuffer }) => socket.readyState === socket.OPEN && socket.send(data),
    close: () => socket.close(),
  }
}

/**
 * Signs the account in on the sandbox and stores its token for HTTP requests, valid for 24 hours.
 * The result is what the IM login takes; replacing 'http' with 'ws' turns the sandbox's address
 * into the socket's.
 */
function credentials(account: Account = 'customer') {
  const { token, im_uid, im_token } = signIn(userOf(account))
  storage.set('token', token)
  storage.set('Authorization', token)
  storage.set('AuthorizationExpiry', Date.now() + 86_400_000)
  return { addr: `${sandbox.url.replace('http', 'ws')}/ws`, uid: im_uid, token: im_token }
}

/**
 * Polls every 20 ms for up to 15 seconds, since effects cross a real socket and arrive at no fixed
 * time.
 */
const eventually = <T>(read: () => T) => expect.poll(read, { timeout: 15_000, interval: 20 })
/**
 * One text per message, as "name: text". A message without a sender name begins with the colon.
 */
const lines = () => im.messageList.map((message) => `${message.nick_name ?? ''}: ${readContent(message).text}`)

/** Fills with whether IM is connected, at each change. */
function watchConnection() {
  // With Vue's default flush, a loss and a return within one tick would cancel out and go
  // unreported. The synchronous watcher records both.
  const reports: boolean[] = []
  watch(
    () => im.connected,
    (connected) => reports.push(connected),
    { flush: 'sync' },
  )
  return reports
}

beforeAll(async () => void (sandbox = await startSandbox({ bundle: '.' })))
afterAll(() => sandbox.close())
afterEach(() => im.destroy())

beforeEach(() => {
  resetState()
  im = useWukongImStore()
  Object.assign(uni, { connectSocket })
  // Sends the app's requests to the sandbox by replacing scheme and host and keeping the path.
  // Data goes into the query for GET and into a JSON body otherwise; of the headers, just
  // Authorization is passed on.
  phone.server = async ({ url, method, header, data }) => {
    const address = url.replace(/^https?:\/\/[^/]+/, sandbox.url)
    const headers = { Authorization: String(header.Authorization) }
    const answer = await (method === 'GET'
      ? fetch(withQuery(address, { ...data }), { headers })
      : fetch(address, { method, headers, body: JSON.stringify(data) }))
    return { status: answer.status, body: await answer.json() }
  }
})

it('refuses what it cannot do, and keeps the reason', async () => {
  await expect(im.login({ ...credentials(), token: '' })).rejects.toThrow('addr、uid、token 为必填')
  await expect(im.login({ ...credentials(), token: 'forged' })).rejects.toThrow('连接失败 reasonCode: 2')
  await expect(im.sendText({ ...ROOM, text: '在吗' })).rejects.toThrow('IM 未连接')
  await expect(im.joinChannel(ROOM)).rejects.toThrow('请先连接后再进入频道')
  // The refused join had not yet switched channels.
  expect(im.currentChannel).toBeNull()

  await im.login(credentials())
  await expect(im.sendImage({ ...ROOM, url: '' })).rejects.toThrow('channelID 和 url 为必填')
  failNext({ name: 'wukongMessageJoin', msg: '直播间已满' })
  await expect(im.joinChannel(ROOM)).rejects.toMatchObject({ msg: '直播间已满' })
  // Here the server refuses after the switch, so the room stays current and the reason is kept
  // with it.
  expect(im).toMatchObject({ currentChannel: ROOM, lastError: { message: '直播间已满' } })

  failNext({ name: 'wukongMessageJoin' })
  // The join has sent its request when destroy begins, so the refusal meets a session whose
  // channel is gone.
  await Promise.allSettled([im.joinChannel(ROOM), im.destroy()])
  expect(im.lastError, 'a refusal that comes after the sign-out').toBeNull()
})

it('lets the newer of two logins win, also over a socket that is still opening', async () => {
  const opened = vi.spyOn(uni, 'connectSocket')
  const first = im.login(credentials()).catch(() => 'superseded')
  // Lets the first login get past its dynamic imports, so that the second one meets it while its
  // socket is opening.
  await vi.dynamicImportSettled()
  const config = credentials()
  await im.login(config)
  expect(await first).toBe('superseded')

  await im.joinChannel(CHAT)
  // The same credentials once more: the connection and the open chat have to survive it.
  await im.login(config)
  // A signal that has reached the server proves that the remaining connection really works.
  await eventually(() => server.systemSignals('customer')).not.toEqual([])
  expect(im).toMatchObject({ connected: true, currentChannel: CHAT })
  // The first two logins may open a socket each; the third must not open another.
  expect(opened.mock.calls.length).toBeLessThanOrEqual(2)
  expect(phone.modals).toEqual([])
})

it('keeps the open call when the credentials are renewed, until the session ends', async () => {
  await im.login(credentials())
  const call = useVoiceCallStore()
  call.enterCall({ channelId: CHAT.channelID })
  // A renewal logs in again without a destroy, and it is destroy that closes the call.
  await im.login(credentials())
  expect(call.isCallOpen).toBe(true)
  await im.destroy()
  expect(call.isCallOpen).toBe(false)
})

it('stays signed out when the session ends during a login', async () => {
  // Deliberately not awaited, so that destroy overtakes the login.
  const login = im.login(credentials())
  await im.destroy()
  await expect(login).rejects.toThrow()
  expect(im.connected).toBe(false)
})

it('sends heartbeat, presence and background records, which change no chat', async () => {
  await im.login(credentials())
  // A blank id sends nothing, which is why four signals are expected below and not five. The ids '
  // 7 ' and 7 both arrive as the text "7".
  await im.sendLivePresenceSignal({ live_id: ' ' })
  await im.sendLivePresenceSignal({ live_id: ' 7 ' })
  await im.sendLivePresenceSignal({ live_id: 7, entering: false })
  // The first signal in the list comes from the login, and this stop produces the last one.
  im.stopHeartbeat()
  await eventually(() => server.systemSignals('customer').map((signal) => JSON.stringify(signal))).toEqual([
    '{"type":1002,"content":"heartbeat","channelID":"system"}',
    '{"type":1002,"content":"in_heartbeat","channelID":"system","live_id":"7"}',
    '{"type":1003,"content":"out_heartbeat","channelID":"system","live_id":"7"}',
    '{"type":1003,"content":"background","channelID":"system"}',
  ])
  // Leaves time for a delayed fetch of the conversations to go out, had one of these signals
  // scheduled it.
  await sleep(500)
  expect(phone.requests).toEqual([])
})

it('does not call the user present when the connection comes back in the background', async () => {
  const signals = () => server.systemSignals('customer').map(({ content }) => content)
  await im.login(credentials())
  im.stopHeartbeat()
  await eventually(signals).toEqual(['heartbeat', 'background'])
  server.dropIm({ account: 'customer' })
  // The third signal is the one sent on reconnecting. It has to arrive before the heartbeat is
  // started again, or the two situations could not be told apart.
  await eventually(signals).toHaveLength(3)
  im.startHeartbeat()
  await eventually(signals).toEqual(['heartbeat', 'background', 'background', 'heartbeat'])
})

it('follows a room: history, named senders, own texts, and no repeat after a dropped socket', async () => {
  // Posted before the login, so these two can reach the list through the history alone.
  server.postToGroup('room-7', '欢迎')
  server.postToGroup('room-7', '来了', { from: userOf('newcomer') })
  await im.login(credentials())
  await im.joinChannel(ROOM)

  const from = server.guest('老张')
  // Kept in order to be delivered a second time after the reconnect.
  const early = server.postToGroup('room-7', '听得清 👍', { from })
  server.postToGroup('room-7', '长'.repeat(300), { from })
  // A message from another channel, which must not appear among the room's lines.
  server.sendChat({ from: 'service', to: 'customer', content: '私聊' })
  await eventually(lines).toHaveLength(4)
  // The guest has written twice, yet there is one lookup in all.
  expect(requestsTo('getWkInfo')).toHaveLength(1)

  await im.sendText({ ...ROOM, text: '谢谢老师', is_block: false })
  server.dropIm({ account: 'customer' })
  // Waiting for the loss first matters: a poll for true could succeed before the drop has been
  // noticed.
  await eventually(() => im.connected).toBe(false)
  await eventually(() => im.connected).toBe(true)
  deliver(im.uid, ROOM, early)
  // Posted after the repeat, so the poll below cannot succeed before the repeat has been sent.
  server.postToGroup('room-7', '继续', { from })

  await eventually(lines).toEqual([
    '系统消息: 欢迎',
    '王建国: 来了',
    '老张: 听得清 👍',
    `老张: ${'长'.repeat(300)}`,
    '李秀英: 谢谢老师',
    '老张: 继续',
  ])
  // The server holds the user's text once, so the reconnect has not sent it again, and the extra
  // field is/was carried in the payload.
  const own = server.groupOf('room-7').messages.filter(({ fromUid }) => fromUid === im.uid)
  expect(own.map(({ payload }) => payload)).toEqual([{ type: 1, content: '谢谢老师', is_block: false }])
})

it('receives the messages of a chat whose channel the server lists with another prefix', async () => {
  await im.login(credentials())
  // Joined as 'channel:union-5', while the message arrives under 'im:union-5'. The two match by
  // union id, for the list as well as for the count.
  await im.joinChannel({ ...CHAT, channelID: 'channel:union-5' })
  server.sendChat({ from: 'service', to: 'customer', content: '药到了' })
  await eventually(lines).toEqual([': 药到了'])
  expect(im.deliveryCount('channel:union-5')).toBe(im.deliveryCount(CHAT.channelID))
})

it('does not count as in a room without its history', async () => {
  await im.login(credentials())
  failNext({ name: 'getWukongMessageHistory' })
  await expect(im.joinChannel(ROOM)).rejects.toThrow()
  // The history request is made with noMessage, so its failure reaches the caller without a toast.
  expect(phone.toasts).toEqual([])
})

it('still reconnects after a login that fell into the wait for a reconnect', async () => {
  await im.login(credentials())
  server.dropIm({ account: 'customer' })
  await eventually(() => im.connected).toBe(false)
  // Logs in while the reconnect is still pending. The second drop shows that this login has not
  // used up the ability to reconnect.
  await im.login(credentials())
  server.dropIm({ account: 'customer' })
  await eventually(() => im.connected).toBe(false)
  await eventually(() => im.connected).toBe(true)
})

// The first socket either reports an error at once, or opens and then stays silent until 15
// seconds have passed. The listeners are called in a microtask, after the client has had the
// chance to attach the others.
it.each([
  ['finds no network', 0, { onError: (listener: () => void) => void Promise.resolve().then(listener) }],
  ['gets no answer', 15_000, { onOpen: (listener: () => void) => void Promise.resolve().then(listener) }],
])('connects by itself after a first attempt that %s', async (_, failsAfterMs, firstSocket) => {
  const deaf = { onOpen: ignore, onClose: ignore, onError: ignore, onMessage: ignore, send: ignore, close: ignore }
  // Replaces the first socket alone; later calls go through to the real connectSocket.
  vi.spyOn(uni, 'connectSocket').mockReturnValueOnce({ ...deaf, ...firstSocket } as never)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const login = im.login(credentials()).catch((error: Error) => error.message)
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(failsAfterMs)
  expect(await login).toBe('连接失败 reasonCode: 0')
  // Lets the wait before the next attempt run out. After that real timers are needed for the
  // polling.
  await vi.advanceTimersByTimeAsync(3000)
  vi.useRealTimers()
  await eventually(() => im.connected).toBe(true)
})

// The steps are functions because the socket to spoil does not exist until the login in the test
// body.
it.each([
  ['that has died without a word', () => (deadSocket = lastSocket)],
  ['with an unreadable packet', () => connections.get(im.uid)?.socket.send(packet(UNKNOWN_TYPE, [u8(0)]))],
])('reports the end of a connection %s', async (_, spoil) => {
  // A heartbeat every 20 ms makes a silent connection show itself quickly.
  vi.spyOn(WKSDK.shared().config, 'heartbeatInterval', 'get').mockReturnValue(20)
  await im.login(credentials())
  const reports = watchConnection()
  spoil()
  // One loss and one return: the end is reported once, and the client reconnects without help.
  await eventually(() => reports).toEqual([false, true])
})

it('replaces a connection that has died in a sleep of the phone, and only such a one', async () => {
  const opened = vi.spyOn(uni, 'connectSocket')
  await im.login(credentials())
  const reports = watchConnection()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  im.sdk?.wake()
  // Waits for the living connection to answer the ping. The 3 seconds that follow must then pass
  // without a report.
  await vi.waitUntil(() => WKSDK.shared().connectManager.pingRetryCount === 0)
  vi.advanceTimersByTime(3000)
  expect(reports).toEqual([])

  // The same steps on a dead socket: no answer comes, so the same 3 seconds now end the
  // connection.
  deadSocket = lastSocket
  im.sdk?.wake()
  vi.advanceTimersByTime(3000)
  vi.useRealTimers()
  await eventually(() => reports).toEqual([false, true])
  // One socket for the login and one for the replacement; the first wake opened none.
  expect(opened).toHaveBeenCalledTimes(2)
})

it('notices within a minute that the connection has died', async () => {
  // Faked before the login, so that the intervals started by it can be moved forward by 59 seconds
  // at once.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await im.login(credentials())
  deadSocket = lastSocket
  vi.advanceTimersByTime(59_000)
  expect(im.connected).toBe(false)
  vi.useRealTimers()
})

it.each(['getWukongMessageHistory', 'getWkInfo'] as const)(
  'keeps room messages out of a chat that opens while %s is awaited',
  async (name) => {
    await im.login(credentials())
    server.postToGroup('room-7', '历史', { from: userOf('newcomer') })
    // Holds back the answer to the next such request until release is called, which keeps the join
    // or the sender lookup waiting while the chat opens.
    const release = holdNext({ name })
    const joined = im.joinChannel(ROOM)
    // The room's message has to be posted after the user has become a member, or it would not be
    // delivered live.
    await eventually(() => server.groupOf('room-7').members.size).toBe(1)
    server.postToGroup('room-7', '新的', { from: server.guest('老张') })
    await eventually(() => requestsTo(name)).not.toEqual([])
    // The message has arrived once its sender is looked up.
    await eventually(() => requestsTo('getWkInfo').map(({ params }) => `im:${params.user_id}`)).toContain(
      server.guest('老张'),
    )

    await im.joinChannel(CHAT)
    release()
    await joined
    // The cached sender shows that the lookup has finished, so the list is checked after the late
    // message has had its chance to slip in.
    await eventually(() => im._userInfoCache[server.guest('老张')]).toBeDefined()
    expect(im.messageList).toEqual([])
  },
)

// From a tab page or a chat the user is led to the message tab once the dialog is confirmed; a
// form stays open.
it.each([
  ['a tab page', 'pages/mine/index', ['switchTab /pages/message/index']],
  ['a chat', 'pages/message/conversation', ['switchTab /pages/message/index']],
  ['a form', 'pages/mine/subPackages/address/edit', []],
])('announces a kick once, and navigates on %s (%s): %j', async (_, route, navigations) => {
  phone.pages.push({ route })
  await im.login(credentials())
  server.kickIm({ account: 'customer' })
  await eventually(() => im.connectStatus).toBe('disconnected')
  expect(phone.modals).toMatchObject([{ content: 'IM账号在其他设备上登录，当前连接被踢下线' }])
  phone.modals[0]?.close(true)
  // Gives the navigation that follows the confirmation a turn to run.
  await sleep(0)
  expect(phone.navigations).toEqual(navigations)
})

it('cancels at the end of the session the fetch that a change has scheduled', async () => {
  await im.login(credentials())
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await im.joinChannel(CHAT)
  // Proves that something was waiting. Without it, the empty request list at the end would also
  // fit a session that had scheduled nothing.
  const scheduled = vi.getTimerCount()
  await im.destroy()
  vi.advanceTimersByTime(450)
  vi.useRealTimers()
  expect(scheduled).toBeGreaterThan(0)
  expect(phone.requests).toEqual([])
})

it('tells of a dropped connection only if the user has asked for the conversations', async () => {
  await im.login(credentials())
  await im.joinChannel(ROOM)
  const dropped: string[] = []
  // From here on each request fails as if there were no network, and the last part of its address
  // is noted.
  phone.server = ({ url }) => {
    dropped.push(url.split('/').pop() ?? '')
    return { errMsg: 'request:fail' }
  }
  // The guest's message needs a sender lookup and the private one a fetch of the conversations, so
  // two requests fail in the background, in no fixed order and without a toast.
  server.postToGroup('room-7', '听得清', { from: server.guest('老张') })
  server.sendChat({ from: 'newcomer', to: 'customer', content: '在吗' })
  await eventually(() => im.conversationsFailed).toBe(true)
  expect(dropped.sort()).toEqual(['session', 'wk_info'])
  expect(phone.toasts).toEqual([])

  // The same failure, but now asked for through the store's own method, brings the toast.
  await im.fetchConversations()
  expect(phone.toasts).toEqual(['网络连接失败，请检查网络'])
})

it('fetches the conversations again at the heartbeat that follows a failure', async () => {
  await im.login(credentials())
  failNext({ name: 'getWkSession' })
  server.sendChat({ from: 'newcomer', to: 'customer', content: '在吗' })
  await eventually(() => im.conversationsFailed).toBe(true)
  // Sends a heartbeat at once instead of waiting for the next one, and with it comes the new
  // attempt.
  im.startHeartbeat()
  await eventually(() => im.conversationList[0]).toMatchObject({ title: '王建国' })
})

it('fetches the conversations after a change, and discards a fetch that outlives the session', async () => {
  await im.login(credentials())
  server.sendChat({ from: 'newcomer', to: 'customer', content: '在吗' })
  await eventually(() => im.conversationList[0]).toMatchObject({ title: '王建国', content: '在吗', unreadCount: 1 })
  await im.clearConversationUnread({ channelID: 'im:union-2' })
  expect(im.conversationList[0]?.unreadCount).toBe(0)
  // Rebuilding the list keeps the fetched title and the cleared count.
  expect(im.refreshConversationList()[0]).toMatchObject({ title: '王建国', content: '在吗', unreadCount: 0 })

  const sent = phone.requests.length
  // Two calls at the same time share one request, hence sent + 1 below. Both resolve with an empty
  // list, since the session ends before the answer is used.
  const fetches = Promise.all([im.fetchConversations(), im.fetchConversations()])
  await im.destroy()
  expect(await fetches).toEqual([[], []])
  expect(phone.requests).toHaveLength(sent + 1)
  expect(im._userInfoCache).toEqual({})
})
