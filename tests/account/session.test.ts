/*
 * Drives the app against the sandbox server, ends, replaces or reloads its session in the middle
 * of other work, and checks where the user lands and what is left. A session ends by a sign-out,
 * by tokens revoked in the sandbox or by the expiry kept in localStorage. Tests about leftovers
 * call watchRemains before the app opens and its result at the end, since sockets can only be
 * counted from their opening on. Where the order of answers matters, holdNext keeps a request
 * waiting until the test lets it go.
 */
import { holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { groupOf, sendChat } from '../../sandbox/im'
import { LiveId, liveRoomOf } from '../../sandbox/seed/live/liveRooms'
import { PackageId } from '../../sandbox/seed/shop/packages'
import { mapScene, SceneId } from '../../sandbox/seed/sharing/sceneCodes'
import { accounts, revokeTokens, userOf } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { CHAT, chatLines, joinOf, openChat, say } from '../support/chat'
import { COURSE_TAB, RUNNING_LESSON, signInWithWechat } from '../support/courses'
import { expect, test } from '../support/journey'
import { LiveViewer } from '../support/LiveViewer'
import { signInAgain } from '../support/signInAgain'
import { enterSmsCode } from '../support/sms'

const LOGIN = '/pages/login/index'
const MINE = '/pages/mine/index'
const COUPONS = '/pages/mine/subPackages/myCoupon/index'
/**
 * Both are settings of the phone and not of the user, so they must outlive a session. The keys
 * stand in sorted order, because watchRemains compares them with a sorted list.
 */
const PUSH_SETTINGS = { app_push_enabled: false, jpush_asked_after_login: true }
/**
 * The non-empty values that the store may still hold without a session. The comparison is exact,
 * so a value that a module forgets to clear shows up as an extra path.
 */
const IDLE_STORE = { 'voiceCall.phase': 'idle', 'wukongIm.connectStatus': 'disconnected', 'wukongIm.deviceFlag': 1 }

/** Every value in the central store that is not empty, by its path, so that a later module is covered too. */
function storeValues(app: App) {
  return app.page.evaluate(() => {
    const { $pinia } = Object(document.querySelector('#app')).__vue_app__.config.globalProperties
    const values: Record<string, unknown> = {}
    const open: [string, unknown][] = Object.entries($pinia.state.value)
    // The list grows while it is walked: for...of over an array also visits entries pushed
    // meanwhile, so nested objects are flattened without recursion. { voiceCall: { phase: 'idle' }
    // } first yields the path voiceCall with an object, then 'voiceCall.phase' with 'idle'.
    for (const [path, value] of open) {
      // Null, undefined, false, 0 and '' count as empty, so a module may reset a field to
      // whichever of them it likes. An empty object or array adds no path either.
      if (!value || typeof value === 'function') continue
      if (typeof value !== 'object') values[path] = value
      else {
        // Object.entries finds nothing in a Map or a Set, which would pass as empty even when
        // full. A Set gives each value as its own key here.
        const entries = value instanceof Map || value instanceof Set ? [...value.entries()] : Object.entries(value)
        for (const [key, inner] of entries) open.push([`${path}.${key}`, inner])
      }
    }
    return values
  })
}

/** Call it before the app opens. The result checks that nothing but the given storage keys is left. */
function watchRemains(app: App) {
  const sockets = new Set<unknown>()
  // The handler of 'close' is attached in the same step that adds the socket, so none can close
  // unnoticed. It works as on() returns the socket itself.
  app.page.on('websocket', (socket) => sockets.add(socket.on('close', () => sockets.delete(socket))))

  // The keys must be passed in the order of sort(), which puts capitals before small letters:
  // 'BASE_COLOR' comes before 'apiHeader'. A wrong order fails like a wrong key.
  return async (...kept: string[]) => {
    // Sockets and frames go away a little after the page changes, so these two checks wait. The
    // store and the storage are read once, after them, and must be right by then.
    await expect.poll(() => sockets.size).toBe(0)
    await expect(app.page.locator('iframe')).toHaveCount(0)
    expect(await storeValues(app)).toEqual(IDLE_STORE)
    expect(await app.page.evaluate(() => Object.keys(localStorage).sort())).toEqual(kept)
  }
}

async function joinLive(app: App, storage = {}) {
  const viewer = await LiveViewer.open(app, 'live', { storage })
  // Waiting for a line of the chat makes sure that the room has been joined before a test goes on
  // to leave or reload it.
  await viewer.sees('平安是福')
  return viewer
}

test('a sign-out leaves only the push settings, whatever the server answers afterwards', async ({ app }) => {
  const leavesOnly = watchRemains(app)
  await app.open(MINE, { as: 'manager', storage: PUSH_SETTINGS })
  await app.page.getByRole('tab', { name: '消息' }).click()
  await app.sees('李秀英')
  await app.page.getByRole('tab', { name: '我的' }).click()

  // Has to be set before the tap on the phone number, which sends this request. The answer then
  // stays out until the login page is reached.
  const release = holdNext({ name: 'getDestroyUserStatus' })
  await app.text('139****0001').click()
  await app.tap('退出登录')
  await app.answerModal('确定要退出登录吗？')
  await app.isAt(LOGIN)

  // Listening starts before the release, or a quick answer could slip by and the wait would never
  // end.
  const lateRefusal = app.page.waitForResponse(/user\/destroy/)
  release()
  // The response event comes with the headers. Only finished() tells that the body has arrived
  // too, and the leftovers are checked after that.
  await (await lateRefusal).finished()
  await leavesOnly(...Object.keys(PUSH_SETTINGS))
})

test('a call that is refused while the sign-out waits for its answer costs no push setting', async ({ app }) => {
  const leavesOnly = watchRemains(app)
  await app.open(MINE, { as: 'manager', storage: PUSH_SETTINGS })
  // Two requests are held at once, so that the test decides which answer comes first: the refusal
  // of the one, then the answer to the sign-out.
  const answerSignOut = holdNext({ name: 'userLogout' })
  const refuseCall = holdNext({ name: 'getDestroyUserStatus' })
  await app.text('139****0001').click()
  await app.tap('退出登录')
  await app.answerModal('确定要退出登录吗？')
  // The sign-out must already be on its way when the tokens are revoked. Otherwise the refusal
  // would hit an ordinary session and not one that is being closed.
  await expect.poll(() => requestsTo('userLogout')).toHaveLength(1)

  revokeTokens({ account: 'manager' })
  const refusal = app.page.waitForResponse(/user\/destroy/)
  refuseCall()
  await (await refusal).finished()
  answerSignOut()
  await app.isAt(LOGIN)
  await leavesOnly(...Object.keys(PUSH_SETTINGS))
})

test('a chat goes on after its session has ended', async ({ app }) => {
  await openChat(app, 'customer', 'manager')
  await app.sees('回放保留七天')
  // The chats are loaded a moment after one has opened. Refused, that would ask for the sign-in before the text is sent.
  await expect.poll(() => requestsTo('getWkSession')).not.toEqual([])
  await app.quiet()
  revokeTokens({ account: 'customer' })
  await app.fill('消息', '谢谢')
  await app.tap('发送')
  // Whoever goes back finds the text still waiting. Nobody is asked anew while the login page still opens.
  await app.isAt(LOGIN)
  await app.quiet()
  await app.tap('返回')
  await app.fill('消息', '在吗')
  await app.tap('发送')
  await app.answerModal('请先登录', '去登录')
  // Waiting for the join starts together with the sign-in, because the chat may connect again
  // before signInAgain has returned.
  await Promise.all([joinOf(app), signInAgain(app, 'customer')])
  await app.isAt(CHAT)
  // The text from before the sign-in has been sent without another tap on the button, and is
  // marked as unread by the partner.
  await expect(chatLines(app, '谢谢')).toHaveText(/未读$/)
  await say(app, '谢谢您')
  sendChat({ from: 'manager', to: 'customer', content: '不客气' })
  await app.sees('不客气')
})

test('a text that is sent after the session has run out waits in the input for the sign-in', async ({ app }) => {
  await openChat(app, 'customer', 'manager')
  await app.fill('消息', '早上好')
  // Only the expiry on the phone changes and the sandbox keeps its tokens, so it is the app that
  // has to notice the end of the session, with no refusal from the server.
  await app.page.evaluate(() => localStorage.setItem('AuthorizationExpiry', '1'))
  await app.tap('发送')
  await signInAgain(app, 'customer')
  await app.isAt(CHAT)
  await app.tap('发送')
  await expect(chatLines(app, '早上好')).toHaveText(/未读$/)
})

test("whoever does not sign in again goes on as a guest, to whom only the phone's settings are left", async ({
  app,
}) => {
  const leavesOnly = watchRemains(app)
  // Besides the push settings there is one key that must stay, apiHeader, and one that must go,
  // live_sharer_id.
  await app.open(MINE, { as: 'customer', storage: { ...PUSH_SETTINGS, apiHeader: 'test', live_sharer_id: 5 } })
  await app.tap(/优惠券/)
  await app.sees('未使用')
  // Requests of the page that are still open would otherwise meet the revoked token and bring up
  // the login page before the tab is tapped.
  await app.quiet()
  revokeTokens({ account: 'customer' })
  await app.page.getByRole('tab', { name: '已使用' }).click()
  await app.isAt(LOGIN)
  await app.tap('返回')
  await app.isAt('/pages/index/index')
  // The home page has a theme.
  await leavesOnly('BASE_COLOR', 'apiHeader', ...Object.keys(PUSH_SETTINGS))
})

for (const [who, account, path] of [
  ['the same user finds', 'customer', '/pages/mine/subPackages/address/edit'],
  ['nobody else finds', 'newcomer', '/pages/index/index'],
] as const) {
  test(`${who} a half-filled form again when the session ended under it`, async ({ app }) => {
    await app.open('/pages/mine/subPackages/address/edit', { as: 'customer', query: { id: 1 } })
    await app.fill('街道地址', '文三路 9 号')
    revokeTokens({ account: 'customer' })
    await app.tap('保存')
    await signInAgain(app, account)
    await app.isAt(path)
    // A newcomer ends on the home page, where there is no form to look at. The rest holds for the
    // returning customer alone.
    if (account !== 'customer') return
    await expect(app.page.getByLabel('街道地址')).toHaveValue('文三路 9 号')
    await app.tap('保存')
    await app.seesToast('保存成功')
  })
}

test('nobody else finds what the tabs have remembered for the user before', async ({ app }) => {
  // A locator is looked up anew at each use, so this one serves both the customer's page and the
  // newcomer's.
  const notice = app.text('您有健康信息收集表待完成哦~')
  await app.open('/pages/index/index', { as: 'customer', storage: { table_id: 1 } })
  await expect(notice).toBeVisible()
  await app.page.getByRole('tab', { name: '我的' }).click()
  await app.tap(/优惠券/)
  await app.sees('未使用')
  await app.quiet()
  revokeTokens({ account: 'customer' })
  await app.page.getByRole('tab', { name: '已使用' }).click()
  await signInAgain(app, 'newcomer')
  await app.isAt('/pages/index/index')
  // The home page must have drawn its content first, since toBeHidden also passes on a page that
  // is still blank.
  await app.sees('健康讲堂')
  await expect(notice).toBeHidden()
})

test('staff stay staff when they sign in again', async ({ app }) => {
  await app.open('/pages/mine/subPackages/address/index', { as: 'manager', storage: { service_login: '1' } })
  await app.quiet()
  revokeTokens({ account: 'manager' })
  // The reload is what brings the revoked token to light here: the app starts again with a stored
  // session that the server refuses.
  await app.page.reload()
  await app.isAt(LOGIN)
  await enterSmsCode(app, accounts.manager.phone)
  await app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()
  await app.tap('立即登录')
  await app.isAt('/pages/mine/subPackages/address/index')
  await expect(app.text('加载失败')).toBeHidden()
  expect(await app.stored('service_login')).toBe('1')
})

/** What is left of a session that has ended, for whoever closes the app at the login page. */
const ENDED = { token: null, Authorization: null, AuthorizationExpiry: '0' }

// Each row has a text that a guest sees on the page and one that only the signed-in customer sees,
// so the second proves that the data was loaded with the new session.
for (const [what, path, forGuests, own] of [
  ['coupons', COUPONS, '暂无优惠券', '满减'],
  ['lessons', COURSE_TAB, '认识高血压', RUNNING_LESSON],
] as const) {
  test(`whoever has closed the app at the login page is asked again for ${what}, and a guest is not`, async ({
    app,
  }) => {
    await app.open(path)
    await app.sees(forGuests)
    // Arriving at the page is not enough for a guest. Once the requests have settled, the app must
    // still be there and not at the login page.
    await app.quiet()
    await app.isAt(path)
    await app.open(path, { as: 'customer', storage: ENDED })
    await signInAgain(app, 'customer')
    await app.isAt(path)
    await app.sees(own)
  })
}

test('staff without WeChat who have closed the app at the login page find their desk again', async ({ app }) => {
  userOf('manager').wechat_user_id = 0
  await app.open(COURSE_TAB, { as: 'manager', os: 'ios', storage: ENDED })
  await app.isAt(LOGIN)
  await enterSmsCode(app, accounts.manager.phone)
  await app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()
  await app.tap('立即登录')
  await app.isAt(COURSE_TAB)
  await app.sees('红包设置')
})

test("whoever signs in over another user's form and steps back at once does not find it", async ({ app }) => {
  await app.open('/pages/mine/subPackages/address/edit', { as: 'customer', query: { id: 1 } })
  await app.fill('街道地址', '文三路 9 号')
  revokeTokens({ account: 'customer' })
  await app.tap('保存')
  await app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()
  await app.tap('微信登录')
  // Keeps the sign-in half done: the toast has shown, but the user's data is still missing when
  // the user taps back.
  const release = holdNext({ name: 'getUserInfo' })
  await app.answerDevice('微信授权', '成功', 'service')
  await app.seesToast('登录成功')
  await app.tap('返回')
  await app.isAt('/pages/index/index')
  release()
})

test('a session that ended over a form, which the user has left since, costs no lesson link its page', async ({
  app,
}) => {
  await app.open('/pages/mine/subPackages/address/edit', { as: 'customer', query: { id: 1 } })
  await app.fill('街道地址', '文三路 9 号')
  revokeTokens({ account: 'customer' })
  await app.tap('保存')
  await app.isAt(LOGIN)
  // Going to another hash does not load the document again, so the reload after it is needed to
  // start the app afresh, without the form beneath.
  await app.page.goto(`${app.origin}/#/pages/staticResources/index/index`)
  await app.page.reload()
  // The link carries a code that stands for a path of the jumper, which in turn carries the code
  // of the lesson.
  await app.openLink(`cjapp://a/c/${mapScene({ value: `pages/index/jumper?scene=${SceneId.lesson}` })}`)
  await signInWithWechat(app, 'customer')
  await app.sees('开始观看')
})

test('a link to another environment leads out of a live room to its page', async ({ app }) => {
  const leavesOnly = watchRemains(app)
  await (await joinLive(app)).seesVideoPlay()
  await app.openLink(`cjapp://a/c/${SceneId.valid}?env_systeam=3`)
  await app.isAt('/pages/index/consultation/index')
  await app.sees('孙')
  await leavesOnly('env_systeam', 'live_scene')
})

test('a reload in the middle of a chat keeps the session', async ({ app }) => {
  await openChat(app, 'newcomer', 'service')
  await say(app, '药到了吗')
  await expect(chatLines(app)).toHaveCount(1)
  await app.quiet()
  // Listening for the join has to begin with the reload, as the chat connects while the page is
  // still starting.
  await Promise.all([joinOf(app), app.page.reload()])
  await expect(chatLines(app)).toHaveCount(1)
  sendChat({ from: 'service', to: 'newcomer', content: '到了，请来取' })
  await app.sees('到了，请来取')
  await say(app, '下午来')
  await expect(chatLines(app)).toHaveText([/药到了吗/, /到了，请来取/, /下午来/])
})

test('a reload in the middle of an order keeps the session', async ({ app }) => {
  await app.open('/pages/order/payment', { as: 'customer', query: { qid: PackageId.cold, num: 2 } })
  await app.sees(/应 付：\s*￥119.8/)
  await app.page.reload()
  await app.sees(/应 付：\s*￥119.8/)
  await app.tap('确认订单')
  await app.answerDevice('微信支付')
  await app.isAt('/pages/mine/myOrders/index')
})

test('a reload in the middle of a live keeps the session', async ({ app }) => {
  const viewer = await joinLive(app)
  await viewer.say('之前')
  // An own line shows before it has left the phone.
  await expect.poll(() => groupOf(liveRoomOf(LiveId.live).room_id).messages.at(-1)?.payload.content).toBe('之前')
  await app.page.reload()
  await viewer.sees('平安是福')
  await viewer.say('之后')
  // The filter picks 之前 and 之后 out of the other lines. The line from before the reload is matched
  // by its end only, the new one in full, with the mark of an own line.
  await expect(viewer.chatLines.filter({ hasText: /之[前后]/ })).toHaveText([/之前$/, '我：之后'])
  await viewer.seesVideoPlay()
})
