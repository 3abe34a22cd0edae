/*
 * Tests the page that hosts the live room in a web view: what it passes in the frame's address,
 * how it answers messages from the frame, and how it behaves through sign-in, expiry, blocking and
 * sharing. Some tests read the address with `pageQuery`; others record or send messages through
 * the bridge tap, which has to be set up before the page opens. Server state is changed directly
 * in the sandbox, and requests, device calls and presence signals are read back from its logs. The
 * last two tests cover an older viewer page that plays the video itself.
 */
import { splitAddress } from '@/utils/url'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { floodGroup, groupOf, guest, postToGroup, systemSignals } from '../../sandbox/im'
import { startLottery } from '../../sandbox/rest/live/liveActivityControls'
import { endLive, openLive } from '../../sandbox/rest/live/liveControls'
import { prepareTransfer } from '../../sandbox/seed/orders/payments'
import { LiveBindId, LiveId, liveRoomOf, liveViewerOf } from '../../sandbox/seed/live/liveRooms'
import { mapScene } from '../../sandbox/seed/sharing/sceneCodes'
import { accounts, revokeTokens, signIn, userOf } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { tapLiveBridge } from '../support/bridgeTap'
import { expect, test } from '../support/journey'
import { LIVE_HOST, LiveViewer } from '../support/LiveViewer'
import { signInAgain } from '../support/signInAgain'

const HOME = '/pages/index/index'
const OTHER_PAGE = '/pages/staticResources/index/index'
/**
 * The number of chat lines the running room already has; tests skip this many to look at new ones
 * only.
 */
const HISTORY_LINES = 3

const webView = (app: App) => app.page.locator('iframe[src*="live-player"]')
/**
 * What the host tells the embedded page travels in the frame's address, so reading `src` shows it
 * without entering the frame.
 */
const pageQuery = async (app: App) => splitAddress((await webView(app).getAttribute('src')) ?? '').query
/**
 * Keeps only signals that name a live, in the order sent, so entering and leaving the room read as
 * a plain list such as in, out, in.
 */
const presence = () => systemSignals('customer').flatMap(({ content, live_id }) => (live_id ? [content] : []))

test('a shared link binds the sharer at the second try, and a second visit goes on from the watch time of the first', async ({
  app,
}) => {
  const record = liveViewerOf(LiveId.live, accounts.customer.id)
  // Three decimals on purpose: 40.256 has to reach the page rounded to two, as 40.26.
  record.watch_time = 40.256
  // The link is resolved in two steps: its own code gives the jumper page with a scene, and the
  // scene gives the host's address with live, sharer and period. `slice(1)` drops the leading
  // slash that the stored form lacks.
  const scene = mapScene({ value: `${LIVE_HOST.slice(1)}?live_id=${LiveBindId.live}&sharer_id=5&campPeriod=31` })
  // The app follows one address only once, so each visit needs its own.
  const link = () => `cjapp://a/c/${mapScene({ value: `pages/index/jumper?scene=${scene}` })}?env_systeam=2`
  const viewer = new LiveViewer(app)
  await app.open(HOME, { as: 'customer' })
  // The first attempt to bind the sharer fails, so two identical requests are expected below, and
  // the record must hold the sharer after the second.
  failNext({ name: 'getLiveRole' })
  await app.openLink(link())
  await viewer.sees('冬季血压管理：药师在线答疑', '4567热度', '60人看过 · 12人在线')
  await viewer.seesVideoPlay()

  // Two ids are in play: the host is opened with the binding's id, 9501, while the page receives
  // the live's own id, 501, together with it.
  expect(await pageQuery(app)).toMatchObject({
    live_id: '501',
    bind_live_id: '9501',
    live_sharer_id: '5',
    watch_report_shell: '1',
    initial_watch_time: '40.26',
  })
  const binding = { sharer_id: '5', live_id: '9501', code_id: String(scene), period_id: '31' }
  await expect.poll(() => requestsTo('getLiveRole').map(({ params }) => params)).toEqual([binding, binding])
  expect(record.sharer_id).toBe('5')
  // Starting from 40.256, passing 44 takes nearly four more seconds of reported watching, so the
  // page must add to the old time and not start from zero.
  await expect.poll(() => record.watch_time).toBeGreaterThan(44)

  await viewer.tap('返回')
  await app.isAt(HOME)
  const firstVisit = record.watch_time
  await app.openLink(link())
  await viewer.seesVideoPlay()
  // Not an exact match, because time may still have been added after `firstVisit` was read; it
  // must not fall below it.
  expect(Number((await pageQuery(app)).initial_watch_time)).toBeGreaterThanOrEqual(firstVisit)
})

test('a double tap opens one page', async ({ app }) => {
  const viewer = await LiveViewer.open(app)
  // Both clicks run in one script inside the page, so the second lands before the first can have
  // covered the button.
  await viewer.button('反馈').evaluate((button: HTMLElement) => [button.click(), button.click()])
  await app.isAt('/pages/live/files/complain/index')
  await expect(webView(app)).toBeHidden()
  // One step back must uncover the live. A second copy of the page would still lie on top, and the
  // return button would be out of reach.
  await app.back()
  await viewer.tap('返回')
  await app.isAt(HOME)
})

test('a visitor signs in through the sheet, and the waiting room opens on the notice', async ({ app }) => {
  await app.open(LIVE_HOST, { query: { live_id: LiveBindId.draft } })
  await app.sees('请先完成微信授权登录')
  // Holding the token renewal lets the room be entered on the first connection. Once released, the
  // renewed connection has to announce the viewer again, which makes the second heartbeat.
  const renewImToken = holdNext({ name: 'wukongRefreshToken' })
  await app.tap('微信授权登录')
  await app.answerDevice('微信授权')

  const viewer = new LiveViewer(app)
  await viewer.sees('直播时间：')
  await expect.poll(presence).toEqual(['in_heartbeat'])
  renewImToken()
  await expect.poll(presence, 'the new connection enters the room again').toEqual(['in_heartbeat', 'in_heartbeat'])
  // While the room waits for its start, no watch time is to be reported.
  expect(await pageQuery(app)).not.toHaveProperty('watch_report_shell')
  await expect(viewer.chatInput.or(viewer.text('热度'))).toBeHidden()
  openLive({ id: LiveId.draft })
  await viewer.seesVideoPlay()
  await viewer.sees('206热度')
  await expect(viewer.chatInput).toHaveAttribute('placeholder', '说点什么...')
})

test('a session that expires during the live leads back to it', async ({ app }) => {
  const viewer = await LiveViewer.open(app, 'live', { query: { sharer_id: 5 }, storage: { env_systeam: 1 } })
  await viewer.seesVideoPlay()
  // Changes only the app's own record of the expiry to a long past moment; the server would still
  // accept the token. The next test takes the opposite case.
  await app.page.evaluate(() => localStorage.setItem('AuthorizationExpiry', '1'))
  await signInAgain(app, 'customer')
  await viewer.seesVideoPlay()
  await viewer.say('又来了')
  await viewer.sees('：又来了')
  // The sharer and the system value have to outlast the new sign-in, each with its type: text for
  // the one, a number for the other.
  expect([await app.stored('live_sharer_id'), await app.stored('env_systeam')]).toEqual(['5', 1])
})

test('a session that the server ends during the live leads back to it, even if the room fails to load at first', async ({
  app,
}) => {
  const viewer = await LiveViewer.open(app)
  await viewer.seesVideoPlay()
  revokeTokens({ account: 'customer' })
  // The first load after signing in fails, and the test taps no retry, so the room has to recover
  // by itself.
  failNext({ name: 'getBindLiveInfo' })
  await signInAgain(app, 'customer')
  await viewer.seesVideoPlay()
  await viewer.say('又来了')
  await viewer.sees('：又来了')
})

test('the sharer of the link stays when the WeChat of the sheet belongs to another account', async ({ app }) => {
  userOf('newcomer').union_id = undefined
  const scene = mapScene({ value: `${LIVE_HOST.slice(1)}?live_id=${LiveBindId.live}&sharer_id=5&campPeriod=31` })
  await app.open(HOME, { as: 'newcomer' })
  await app.openLink(`cjapp://a/c/${mapScene({ value: `pages/index/jumper?scene=${scene}` })}?env_systeam=2`)
  await app.sees('请先完成微信授权登录')
  // The account opening the link is the newcomer, but the sheet's login is answered with the
  // customer's session, so the account changes under the open page.
  answerNext({ name: 'appUserLogin', data: signIn(userOf('customer')) })
  await app.tap('微信授权登录')
  await app.answerDevice('微信授权')

  await new LiveViewer(app).seesVideoPlay()
  const binding = { sharer_id: '5', live_id: '9501', code_id: String(scene), period_id: '31' }
  // The binding is sent twice with the same values, which shows that the switch of accounts lost
  // neither the sharer nor the scene. The customer's record has to carry the sharer.
  expect(requestsTo('getLiveRole').map(({ params }) => params)).toEqual([binding, binding])
  expect(liveViewerOf(LiveId.live, accounts.customer.id).sharer_id).toBe('5')
})

test('an activity asks an administrator for WeChat, and the room comes back with it', async ({ app }) => {
  userOf('admin').union_id = undefined
  startLottery({})
  const viewer = await LiveViewer.open(app, 'live', { as: 'admin' })
  await viewer.tap(/抽奖/)
  await app.answerModal('此功能需要微信授权', '去授权')
  await app.tap('立即授权')
  await app.answerDevice('微信授权')

  await app.isAt(LIVE_HOST)
  // The address is polled because the page is rebuilt after the authorisation; an early read could
  // still see the former one.
  await expect.poll(() => pageQuery(app)).toMatchObject({ watch_report_shell: '1' })
  await viewer.seesVideoPlay()
  await viewer.sees('平安是福')
  await viewer.say('回来了')
  await viewer.sees('：回来了')
})

test('a viewer without WeChat may put the sign-in off, and an administrator needs none', async ({ app }) => {
  userOf('customer').union_id = userOf('admin').union_id = undefined
  await app.open(LIVE_HOST, { as: 'customer', query: { live_id: LiveBindId.live } })
  await app.tap('稍后再说')
  await app.isAt(HOME)

  await LiveViewer.open(app, 'live', { as: 'admin' })
  expect(await pageQuery(app)).toMatchObject({ viewer_full_manage: '1', viewer_union_id: '' })
  // The administrator is let in with an empty union id, and the blacklist is not consulted.
  expect(requestsTo('checkLiveStreamingBlack')).toEqual([])
})

test("a draft room's manager goes to broadcast, unless an encoder feeds it", async ({ app }) => {
  await app.open(LIVE_HOST, { as: 'manager', query: { live_id: LiveBindId.draft } })
  await app.isAt('/pages/live/files/livePusher/index', { live_id: '9502' })

  // The setting is read loosely: spaces and capitals still count as yes. The same manager who was
  // sent to the broadcast page above now gets the viewer.
  liveRoomOf(LiveId.draft).enable_obs = ' Yes '
  await LiveViewer.open(app, 'draft', { as: 'manager' })
})

test('a broadcaster who only watches is kept waiting until the room is live', async ({ app }) => {
  await LiveViewer.open(app, 'draft', { as: 'manager', query: { watch_only: 1, skip_live_bind: 1, sharer_id: 5 } })
  await app.sees('开播中…')
  // The page is given up to 15 seconds to learn of the new status.
  openLive({ id: LiveId.draft, silent: true })
  await expect.poll(() => pageQuery(app), { timeout: 15_000 }).toMatchObject({ status: 'live' })
  await expect(app.text('开播中…')).toBeHidden()
  // The address names a sharer, yet `skip_live_bind` has to keep the binding request from being
  // sent.
  expect(requestsTo('getLiveRole')).toEqual([])
})

test('a room that cannot be loaded says why, and is tried again on coming back', async ({ app }) => {
  const query = { live_id: LiveBindId.live }
  await app.open(LIVE_HOST, { as: 'customer' })
  await app.seesToast('缺少直播信息')

  failNext({ name: 'getBindLiveInfo', status: 400, code: 400111, msg: '仅限本期学员观看' })
  // A refusal with a message is shown in the server's words together with the user's id. The plain
  // failure further down gets a general text instead.
  await app.open(LIVE_HOST, { as: 'customer', query })
  await app.sees('仅限本期学员观看', 'ID：201')

  failNext({ name: 'getBindLiveInfo' })
  await app.open(LIVE_HOST, { as: 'customer', query })
  await app.sees('加载失败，请稍后重试')
  // Leaving and returning is enough to load the room again; no retry button is tapped.
  await app.leave()
  await app.comeBack()
  await expect(webView(app)).toBeVisible()
})

test('a blocked viewer earns no watch time, and one blocked meanwhile is turned away', async ({ app }) => {
  await LiveViewer.open(app)
  // Blocking takes effect while the viewer is already watching, so the page has to find out by
  // itself, for which 15 seconds are allowed.
  liveViewerOf(LiveId.live, accounts.customer.id).is_black = true
  await expect(app.text('你没有观看权限')).toBeVisible({ timeout: 15_000 })
  await app.answerModal('你没有观看权限')
  await app.isAt(HOME)

  // The answer claims one viewer, fewer than the 60 already known; the page is still given 60, so
  // the figure does not drop.
  answerNext({ name: 'liveStreamingWatchCount', data: { watch_count: 1, active_count: 1 } })
  await LiveViewer.open(app)
  const query = await pageQuery(app)
  expect(query).toMatchObject({ is_black: '1', viewed: '60' })
  expect(query).not.toHaveProperty('watch_report_shell')
  // This counts both visits: the one report belongs to the first, and the blocked second visit
  // adds none.
  expect(requestsTo('progressLive')).toHaveLength(1)
})

test('chat leaves and rejoins with the page, and a reply still reaches the covered page', async ({ app }) => {
  const bridge = await tapLiveBridge(app)
  const viewer = await LiveViewer.open(app)
  const { room_id } = liveRoomOf(LiveId.live)
  await expect.poll(bridge.lines).toHaveLength(HISTORY_LINES)

  const say = (text: string) => bridge.ask({ type: 'liveWukong', action: 'sendText', payload: { text } })
  // Blank text is refused before it reaches the group. The next text is trimmed and keeps its
  // apostrophe, so the group gains exactly one message.
  expect(await say(' ')).toMatchObject({ ok: false, error: '消息不能为空' })
  expect(await say(" it's 你好 ")).toMatchObject({ ok: true })
  await expect.poll(() => groupOf(room_id).messages).toHaveLength(HISTORY_LINES + 1)

  // The answer is held until another page lies over the live. The reply must still find its way to
  // the covered frame when it is released.
  const release = holdNext({ name: 'getLiveDomain' })
  const reply = bridge.ask({ type: 'liveApi', apiName: 'getLiveDomain' })
  await bridge.post({ type: 'liveNavigate', url: OTHER_PAGE })
  await app.isAt(OTHER_PAGE)
  await expect.poll(presence).toEqual(['in_heartbeat', 'out_heartbeat'])
  release()
  expect(await reply).toMatchObject({ ok: true, data: { code: 200 } })

  await app.back()
  await expect.poll(presence).toEqual(['in_heartbeat', 'out_heartbeat', 'in_heartbeat'])
  // Posted only after the second entry is confirmed, so it tests the renewed connection. The check
  // below allows just two lines after the history, so rejoining must not deliver old lines again.
  postToGroup(room_id, '回来了？', { from: guest('老周') })
  await expect
    .poll(async () => (await bridge.lines()).slice(HISTORY_LINES))
    .toEqual(["我：it's 你好", '老周：回来了？'])

  endLive({ id: LiveId.live })
  await viewer.answerModal('直播已结束')
  await app.isAt(HOME)
})

test('a burst longer than the message list reaches the page whole and once', async ({ app }) => {
  const bridge = await tapLiveBridge(app)
  await LiveViewer.open(app, 'ended')
  // This room has no history, so its first batch is empty but still marked as a replacement.
  // Waiting for it makes sure the flood arrives as new messages.
  await expect.poll(bridge.batches).toEqual([{ replace: true, messages: [] }])

  floodGroup({ group: liveRoomOf(LiveId.ended).room_id, count: 500, senders: 2 })
  await expect.poll(bridge.lines).toHaveLength(500)
  // The count of 500 rules out losses, and the set of the same size rules out a line delivered
  // twice in place of another.
  expect(new Set(await bridge.lines()).size).toBe(500)
})

test('the host serves its own page only, and only what is open to it', async ({ app }) => {
  const bridge = await tapLiveBridge(app)
  await LiveViewer.open(app, 'ended', { query: { sharer_id: 5 }, storage: { liveLotteryPendingApply: '{"ts":1}' } })
  // Sent from the host's own window instead of the frame, so it must be ignored; acting on it
  // would leave the page and break the steps that follow.
  await app.page.evaluate(() => postMessage({ type: 'liveNavigateBack' }, origin))
  // Odd messages must do no harm: `constructor` exists on every ordinary object, so a careless
  // lookup by type would find it; the second lacks an API name, and the third is an array.
  for (const message of [{ type: 'constructor' }, { type: 'liveApi' }, []]) await bridge.post(message)

  failNext({ name: 'getLiveDomain', status: 400, code: 400111, msg: '无权限' })
  const refusal = await bridge.ask({ type: 'liveApi', apiName: 'getLiveDomain' })
  expect(refusal).toMatchObject({ ok: false, error: '无权限', errorCode: 400111 })

  const store = (action: string, key: string, value?: string) => bridge.ask({ type: 'liveStorage', action, key, value })
  // Storage is open to the frame by key: the session token is refused, while the pending lottery
  // and the list mode can be used.
  expect(await store('get', 'Authorization')).toMatchObject({ ok: false })
  expect(await store('get', 'liveLotteryPendingApply')).toMatchObject({ data: '{"ts":1}' })
  await store('remove', 'liveLotteryPendingApply')
  await store('set', 'orderListMode', 'civilian')
  expect([await app.stored('liveLotteryPendingApply'), await app.stored('orderListMode')]).toEqual([
    undefined,
    'civilian',
  ])

  await bridge.post({ type: 'liveNavigate', url: '/pages/nowhere' })
  await app.seesToast('打开页面失败')
  // The address sent by the frame has no sharer, so the `sharer_id` of 5 found on arrival was
  // added by the host.
  await bridge.post({ type: 'liveNavigate', url: '/pages/live/files/complain/index?live_id=503' })
  await app.isAt('/pages/live/files/complain/index', { live_id: '503', sharer_id: '5' })
})

test('the page is told how a withdrawal ended', async ({ app }) => {
  const bridge = await tapLiveBridge(app)
  await LiveViewer.open(app, 'ended')
  const withdraw = (id: string) => bridge.ask({ type: 'liveRedPacketWithdraw', id })
  expect(await withdraw(' ')).toMatchObject({ ok: false, error: '红包信息异常' })

  answerNext({ name: 'postUserRedPacketWithdraw', data: prepareTransfer('直播红包', 888, () => undefined) })
  // Not awaited yet, because the reply comes only after the device dialog below has been
  // dismissed.
  const cancelled = withdraw('7')
  await app.page
    .getByRole('dialog', { name: /模拟手机/ })
    .getByRole('button', { name: '取消' })
    .click()
  // Cancelling is an outcome and not an error: `ok` stays true and the data tells that nothing was
  // transferred. A refusal by the server gives `ok: false` with its code.
  expect(await cancelled).toMatchObject({ ok: true, data: { transferred: false, cancelled: true } })

  failNext({ name: 'postUserRedPacketWithdraw', status: 400, code: 401108, msg: '商户余额不足' })
  expect(await withdraw('7')).toMatchObject({ ok: false, error: '商户余额不足', errorCode: 401108 })
  await app.sees(/用户201于.+提现申请失败，商户余额不足/)
})

test.describe('sharing', () => {
  const share = (channel: string, link_kind: string) => ({
    type: 'liveShareExecute',
    channel,
    link_kind,
    title: '血压课',
  })

  test('a link is shared once however late its copy comes, and binds who follows it', async ({ app, newApp }) => {
    const bridge = await tapLiveBridge(app)
    await LiveViewer.open(app, 'ended', { as: 'service' })
    // The same `onceId` goes out twice, the second time after the first share has finished. The
    // late copy must be dropped, so `copies` stays empty below.
    const request = { ...share('other', 'link2'), onceId: 'a' }
    await bridge.post(request)
    await app.answerDevice('系统分享')
    await bridge.post(request)
    await bridge.post(share('wechat', 'link'))
    await app.answerDevice('分享网页到微信', '失败')
    await app.seesToast('分享失败')

    const [sheet, ...copies] = deviceCalls('shareSheet.shareText')
    expect([sheet?.text, copies]).toEqual(['血压课\n分享给您精彩内容，快来一起看看吧！', []])
    // Two different links were shared, but the domain is fetched once and used for both.
    expect(requestsTo('getLiveDomain')).toHaveLength(1)
    // The web page shared to WeChat carries the app's own link as a parameter, with a code in the
    // path.
    const marketLink = splitAddress(String(deviceCalls('wechat.shareWebPage')[0]?.link))
    expect(marketLink.query.android_schema).toMatch(/^cjapp:\/\/a\/c\/\w+\?env_systeam=2$/)

    const customer = await newApp()
    await customer.open(OTHER_PAGE, { as: 'customer' })
    await customer.openLink(String(sheet?.link))
    await customer.isAt(LIVE_HOST, { live_id: '9503', sharer_id: '5' })
    // The customer may reach the room before the binding is stored, so the record is polled.
    await expect.poll(() => liveViewerOf(LiveId.ended, accounts.customer.id).sharer_id).toBe('5')
  })

  test('the poster takes the place of the web view, and a card always goes to WeChat', async ({ app }) => {
    const bridge = await tapLiveBridge(app)
    await LiveViewer.open(app, 'ended', { as: 'service' })
    // The channel asks for the system share, but a mini program card has to go to WeChat all the
    // same.
    await bridge.post(share('other', 'miniProgram'))
    await app.answerDevice('分享小程序到微信')

    await bridge.post(share('wechat', 'miniProgramQr'))
    await app.sees('分享当前图片到')
    // The web view gives way while the poster is up and has to return once it is closed.
    await expect(webView(app)).toBeHidden()
    await app.tap('关闭')
    await expect(webView(app)).toBeVisible()
  })

  test('a card waits for the WeChat authorisation and then goes by itself', async ({ app }) => {
    userOf('admin').union_id = undefined
    const bridge = await tapLiveBridge(app)
    await LiveViewer.open(app, 'ended', { as: 'admin' })
    // A bare sign-in request that is declined leaves the page where it is, ready for the share
    // that follows.
    await bridge.post({ type: 'liveWechatLoginRequest' })
    await app.answerModal('此功能需要微信授权', '取消')

    await bridge.post(share('wechat', 'miniProgram'))
    await app.answerModal('分享小程序需要先完成微信授权', '去授权')
    // The login page receives the live's address to return to. The card is not requested again, so
    // the share has to be remembered across the sign-in and sent afterwards.
    await app.isAt('/pages/login/index', { act: 'bind-wx', return: `${LIVE_HOST}?live_id=9503` })
    await app.tap('立即授权')
    await app.answerDevice('微信授权')
    await app.answerDevice('分享小程序到微信')
    await app.isAt(LIVE_HOST)
  })
})

test('the older viewer plays a room with its controls beside the video, and keeps its chat to itself', async ({
  app,
}) => {
  // This page takes the live's own id, unlike the host, which is opened with the id of the
  // binding.
  await app.open('/pages/live/files/livePlayer/index', { as: 'customer', query: { live_id: LiveId.live } })
  await app.sees('60人看过 · 12人在线 · 4567热度', '00:00:01')
  await app.fill('说点什么...', '你好')
  await app.page.keyboard.press('Enter')
  await app.sees('我：你好')
  // The error event is raised by hand, so the failure does not depend on the stream; the page has
  // to offer a retry.
  await app.page.locator('video').evaluate((video: HTMLVideoElement) => video.dispatchEvent(new Event('error')))
  await app.tap('重试')
})

test('the older viewer waits for a running live that has no address yet', async ({ app }) => {
  liveRoomOf(LiveId.live).play_url = ''
  await app.open('/pages/live/files/livePlayer/index', { as: 'customer', query: { live_id: LiveId.live } })
  await app.sees('00:00:01', '加载中...')
  // A running live that has no address yet counts as loading and not as failed, so no retry is
  // offered although the timer already runs.
  await expect(app.button('重试')).toBeHidden()
})
