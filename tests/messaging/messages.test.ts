/*
 * Covers the message list, the contacts page and the web chat for advice. The list is fed by the
 * sandbox while the connection is up, dropped, taken over by another sign-in or opened with void
 * credentials, and has to recover or offer a way to do so. The web chat asks for permission before
 * it loads in an iframe, and its address carries the data that is handed over, so the tests read
 * that address. When it can't open, the user is told why and is taken to the index page.
 */
import { failNext } from '../../sandbox/core/faults'
import { deviceCalls } from '../../sandbox/core/traffic'
import { dropIm, guest, postToPerson, sendChat } from '../../sandbox/im'
import { userOf } from '../../sandbox/seed/account/users'
import { chatWith, MESSAGE_TAB } from '../support/chat'
import { expect, test } from '../support/journey'
import type { App } from '../support/App'

const CONTACTS = '/pages/customerService/index'
const WEB_CHAT = '/pages/webView/index'
const PERMISSION_NOTICE = '是否允许并继续？'

test('a message shows on the tab without a reload, as plain text and never in the log', async ({ app }) => {
  const logged: string[] = []
  // Listens before the first page opens, so that lines logged during start and connection are
  // checked too.
  app.page.on('console', (line) => logged.push(line.text()))
  await app.open(MESSAGE_TAB, { as: 'newcomer' })
  await app.sees('暂无消息')

  sendChat({ from: 'service', to: 'newcomer', content: '<b>王叔叔</b>，药到了' })
  await expect(chatWith(app, '周小禾')).toHaveText(/^1周小禾刚刚<b>王叔叔<\/b>，药到了$/)

  dropIm({ account: 'newcomer' })
  await app.sees('IM 未连接')
  sendChat({ from: 'service', to: 'newcomer', content: { type: 2, content: '//type:image' } })
  // The message was sent while the connection was down. The longer timeout leaves room for the app
  // to connect again by itself and fetch it.
  await expect(chatWith(app, '周小禾')).toHaveText('2周小禾刚刚[图片]', { timeout: 15_000 })
  // The token is read from storage and becomes part of the pattern, so the log is searched for its
  // real value as well as for the message text.
  expect(logged.join()).not.toMatch(new RegExp(`消息内容|王叔叔|${await app.stored('wukong_im_token')}`))
})

test('a customer searches the chats, scrolls through many and opens one', async ({ app }) => {
  // Each guest's message is a minute older than the one before, from 1 minute for 药师1号 to 30
  // minutes for the last. The list thus becomes long enough to need scrolling.
  for (let number = 1; number <= 30; number++) {
    postToPerson(userOf('customer'), '您好', { from: guest(`药师${number}号`), time: Date.now() - number * 60_000 })
  }
  await app.open(MESSAGE_TAB, { as: 'customer' })
  await app.sees('药师1号')
  // A single scroll can stop short if the list grows meanwhile, so scrolling and looking are
  // repeated together.
  await expect(async () => {
    await app.scrollToEnd()
    await expect(chatWith(app, '赵明远')).toBeVisible({ timeout: 500 })
  }).toPass()

  await app.fill('搜索', '查无此人')
  await app.sees('无搜索结果')
  await app.tap('清除')
  await app.sees('药师1号')
  await app.fill('搜索', '养生')
  await chatWith(app, '陈晓岚@四季养生讲堂').click()
  // The same peer has to arrive in the page address and in storage. Only the name differs in its
  // key: name in the one, nickname in the other.
  const peer = { channelId: 'im:union-4', unionId: 'union-4', column_name: '四季养生讲堂', peerWechatUserId: '204' }
  await app.isAt('/pages/message/conversation', { ...peer, name: '陈晓岚' })
  expect(await app.stored('wukong_chat_target')).toMatchObject({ ...peer, nickname: '陈晓岚' })
})

test('a sign-in elsewhere kicks the first phone, which can connect again', async ({ app, newApp }) => {
  await app.open(MESSAGE_TAB, { as: 'customer' })
  await chatWith(app, '陈晓岚').click()
  await app.sees('回放保留七天。')
  await (await newApp()).open(MESSAGE_TAB, { as: 'customer' })
  await app.answerModal('IM账号在其他设备上登录，当前连接被踢下线')
  await app.sees('IM 未连接')

  // The first attempt must show the server's own message and leave the button usable for the
  // second.
  failNext({ name: 'wukongRefreshToken', msg: '请稍后再试' })
  await app.tap('重新连接')
  await app.seesToast('请稍后再试')
  await app.tap('重新连接')
  await app.seesToast('连接成功')
  await app.sees('陈晓岚')
})

test('a phone connects although another one has made its credentials void', async ({ app }) => {
  // The stored token is no longer valid. The list has to appear without a tap on 重新连接.
  await app.open(MESSAGE_TAB, { as: 'customer', storage: { wukong_im_token: 'void' } })
  await app.sees('陈晓岚')
})

test('a customer asks whoever shared a course', async ({ app }) => {
  await app.open(CONTACTS, { as: 'customer' })
  await expect(app.page.getByRole('heading', { level: 2 })).toHaveText(['慢病调养课堂', '四季养生讲堂'])
  await expect(app.button('咨询')).toHaveCount(3)
  await app.button('咨询').first().click()
  await app.isAt('/pages/message/conversation', { channelId: 'im:union-5', name: '高血压的家庭监测与用药' })
})

/** What the web chat was opened with. */
const launchOf = async (app: App) =>
  new URL((await app.page.locator('iframe[src]').getAttribute('src')) ?? '').searchParams

test('a customer without courses is handed to the web chat, which never sees the token', async ({ app }) => {
  await app.open(CONTACTS, { as: 'newcomer' })
  await app.answerModal(PERMISSION_NOTICE, '允许')
  // Comparing the whole string leaves no room in this field for anything beyond the phone number
  // and the user id.
  expect((await launchOf(app)).get('customField')).toBe('{"手机号":"13800000002","wechat_user_id":202}')
  await app.sees('咨询客服')

  // Back has to end on the contacts page with its empty text. Being handed on again would trap the
  // user in the web chat.
  await app.back()
  await app.sees('暂无数据')
  await expect(app.page.locator('iframe')).toHaveCount(0)
})

test('a prescription request shows the doctor the family member', async ({ app }) => {
  // The characters &, = and # would split or cut an address if they weren't encoded. The id has to
  // come out of the launch data whole.
  await app.open(WEB_CHAT, { as: 'customer', query: { type: 'doctor', member_id: 1, recipe_id: '5&x=#' } })
  await app.answerModal(PERMISSION_NOTICE, '允许')
  const launch = await launchOf(app)
  expect(launch.get('otherParams')).toContain('"title":"李秀英"')
  expect(launch.get('customField')).toContain('"recipe_id":"5&x=#"')
})

test('a refused permission leads to the settings, and from there into the web chat', async ({ app }) => {
  await app.open(WEB_CHAT, { as: 'customer', query: { type: 'service' }, os: 'android' })
  await app.page.evaluate(() => sessionStorage.setItem('sandbox-denied', 'camera'))
  await app.answerModal(PERMISSION_NOTICE, '允许')
  await app.answerModal('是否去设置中开启')
  await expect.poll(() => deviceCalls('permissions.openSettings')).toHaveLength(1)
  // Removing the entry plays a user who grants the camera in the settings, after which the page
  // asks anew.
  await app.page.evaluate(() => sessionStorage.removeItem('sandbox-denied'))
  await app.answerModal(PERMISSION_NOTICE, '允许')
  // The call is itself the check: it waits for the iframe and throws if its address is no valid
  // URL.
  await launchOf(app)
})

// Plain objects inherit a property named constructor, so a careless lookup by type would find
// something. It has to be treated as unknown, like any other wrong kind.
for (const [name, query, button, toast] of [
  ['the user declines', { type: 'service' }, '不允许', '未授权相册/拍照，无法咨询'],
  ['its kind is unknown', { type: 'constructor' }, '允许', '加载失败'],
  ['the family member is not found', { type: 'doctor', member_id: 999 }, '允许', '加载失败'],
] as const) {
  test(`the web chat leaves when ${name}`, async ({ app }) => {
    await app.open(WEB_CHAT, { as: 'customer', query })
    await app.answerModal(PERMISSION_NOTICE, button)
    await app.seesToast(toast)
    await app.isAt('/pages/index/index')
  })
}
