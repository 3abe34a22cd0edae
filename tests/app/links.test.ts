/*
 * Brings the app in from outside and checks where it lands: by a share code on the clipboard, a
 * deep link, a notification or the jumper page. mapScene takes a target address and gives back a
 * scene, which a test then puts into a link or a query. The stored values and the recorded server
 * requests and phone calls show what the arrival left behind. Faults such as failNext are set
 * before the step whose request they are meant to hit.
 */
import { answerNext, failNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { revokeTokens } from '../../sandbox/seed/account/users'
import { mapScene, SceneId } from '../../sandbox/seed/sharing/sceneCodes'
import type { App } from '../support/App'
import { openChat, say } from '../support/chat'
import { expect, test } from '../support/journey'
import { pickPicture } from '../support/pictures'
import { enterSmsCode } from '../support/sms'

const START = '/pages/staticResources/index/index'
const HOME = '/pages/index/index'
const LOGIN = '/pages/login/index'
const JUMPER = '/pages/index/jumper'
const DOCTORS = '/pages/index/consultation/index'

test('a share code on the clipboard is offered until it is opened', async ({ app }) => {
  // The scene stands between other text and punctuation, so the app has to pick it out of the
  // whole message.
  const shareCode = `【栖禾健康】好医生!快来!长按复制打开栖禾健康App，健康分享课程！!${SceneId.valid}!@2`
  // Installed before the page opens, so that the app's own timers run on this clock and runFor can
  // move them.
  await app.page.clock.install()
  await app.open(START, { as: 'customer' })
  // The same text is declined first and accepted second: a refusal must not use the code up.
  for (const answer of ['取消', '确定']) {
    await app.page.clock.runFor(4000)
    await app.comeBackWithClipboard(shareCode)
    await app.answerModal('是否打开对应页面？', answer)
  }
  await app.isAt(DOCTORS, { keyword: '孙' })
  // One write over both rounds: the clipboard is emptied once, although the code was offered
  // twice.
  expect(deviceCalls('clipboard.write')).toEqual([{ text: '' }])
  expect(await app.stored('live_scene')).toBe(String(SceneId.valid))
  expect(await app.stored('token')).toBeTruthy()
})

test('a link to another environment signs out, but only if its code leads somewhere', async ({ app }) => {
  // This scene resolves to a jumper address that itself carries a scene, so the second link below
  // has to be followed through two codes before it reaches the doctors.
  const outer = mapScene({ value: `pages/index/jumper?scene=${SceneId.valid}` })
  await app.open(START, { as: 'customer', storage: { apiHeader: 'test' } })
  await app.openLink('cjapp://a/c/nonsense?env_systeam=1')
  // Without waiting for the lookup and its answer, the unchanged storage below would prove
  // nothing: the app might simply not have got that far.
  await expect.poll(() => requestsTo('QrCodeGet')).toHaveLength(1)
  await app.quiet()
  // The environment is still unset and the user is still there, so a code without a target changed
  // neither.
  expect([await app.stored('env_systeam'), await app.stored('userinfo')]).toMatchObject([undefined, { id: 1 }])

  await app.openLink(`cjapp://a/c/${outer}?env_systeam=3`)
  await app.isAt(DOCTORS, { keyword: '孙' })
  // The environment arrives as the number 3, while the token and the apiHeader stored at the start
  // are gone.
  expect(await Promise.all((['env_systeam', 'token', 'apiHeader'] as const).map((key) => app.stored(key)))).toEqual([
    3,
    undefined,
    undefined,
  ])
})

test('a link starts the app on its page, whose back arrow leads home, and works a second time', async ({ app }) => {
  const link = `cjapp://a/c/${SceneId.valid}`
  // The phone holds the link before the app's first line runs.
  await app.page.addInitScript((first) => {
    let owner: Window['phoneOwner']
    // The setter catches the moment at which the phone object is assigned and passes it the link
    // at once. The getter returns the same object, so later reads of phoneOwner still work.
    Object.defineProperty(window, 'phoneOwner', {
      get: () => owner,
      set: (given: typeof owner) => (owner = given).openLink(first),
    })
  }, link)
  await app.open(HOME)
  await app.isAt(DOCTORS, { keyword: '孙' })
  await app.page.locator('.uni-page-head-btn').click()
  await app.isAt(HOME)
  // Within 1.5 s the app takes a second tap for an echo of the first.
  await app.page.evaluate(() => {
    // The replacement calls the original through this constant; if it read Date.now itself, it
    // would call itself without end.
    const now = Date.now
    Date.now = () => now() + 1500
  })
  await app.openLink(link)
  await app.isAt(DOCTORS, { keyword: '孙' })
})

test('a link closes a half-filled form only if the user agrees', async ({ app }) => {
  const form = '/pages/mine/subPackages/address/edit'
  await app.open(form, { as: 'customer' })
  await app.fill('收货人', '李秀英')
  // HOME brings its own leading slash, so the "a" takes the place of the host and the page path
  // follows it.
  await app.openLink(`mlapp://a${HOME}`)
  await app.answerModal('正在填写的内容会丢失', '继续填写')
  await expect(app.text('正在填写的内容会丢失')).toBeHidden()
  // After the refusal the form has to stay open and still count as half filled, because the next
  // link must ask again.
  await app.isAt(form)
  await app.openLink(`mlapp://a${DOCTORS}`)
  await app.answerModal('正在填写的内容会丢失', '离开')
  await app.isAt(DOCTORS)
})

/**
 * Leaves the app on the inquiry form with one drug ticked in the cart, which is where two of the
 * entries below begin.
 */
async function startInquiry(app: App) {
  await app.open('/pages/shopCart/index', { as: 'customer' })
  await app.page.getByRole('group', { name: '苯磺酸氨氯地平片' }).getByRole('checkbox').click()
  await app.tap('问诊开药')
}

/**
 * Each entry leaves something unsent on the screen, and its key completes the title of a test in
 * the loop below. A new kind of unsent work therefore needs no more than an entry here.
 */
const unsentWork: Record<string, (app: App) => Promise<unknown>> = {
  async 'a chat text'(app) {
    await openChat(app, 'service', 'customer')
    await say(app, '您好')
    // Typed after a message has already gone out, so an earlier send must not mark the later text
    // as done.
    await app.fill('消息', '您的药')
  },
  async 'an illness'(app) {
    await startInquiry(app)
    await app.fill('已确诊疾病', '高血压')
  },
  async 'a picture'(app) {
    await startInquiry(app)
    await pickPicture(app, '添加图片')
    // The link must not come before the picture has become part of the form; its delete button
    // shows that it has.
    await expect(app.button('删除第1张图片')).toBeVisible()
  },
  async 'a store application'(app) {
    await app.open('/pages/mine/subPackages/inviteOpenStore/index', { as: 'customer', query: { type: 'institution' } })
    await app.fill('机构名称', '康康诊所')
  },
}

for (const [name, begin] of Object.entries(unsentWork)) {
  test(`a link asks before ${name} is lost`, async ({ app }) => {
    await begin(app)
    await app.openLink(`mlapp://a${DOCTORS}`)
    await app.answerModal('正在填写的内容会丢失', '离开')
    await app.isAt(DOCTORS)
  })
}

test('a link asks for no search, nor for a text that has been sent or deleted', async ({ app }) => {
  await openChat(app, 'service', 'customer')
  await say(app, '您好')
  // Typed and then cleared, the field is back to empty and holds nothing that could be lost.
  await app.fill('消息', '您的药')
  await app.fill('消息', '')
  await app.openLink('mlapp://a/pages/message/index')
  await app.isAt('/pages/message/index')
  await app.fill('搜索', '李')
  await app.openLink(`mlapp://a${DOCTORS}`)
  // No dialog is answered on the way here, so a question about the search text would show up as a
  // page that is not reached.
  await app.isAt(DOCTORS)
})

test('a code that leads nowhere leaves the page alone, and a page that is gone ends at home', async ({ app }) => {
  // Queued before the app opens, and used up by the lookup that the link's call_code sets off.
  answerNext({ name: 'QrCodeGet', data: null })
  await app.open(START)
  await app.openLink('https://app.qihe.invalid/?call_code=1')
  await app.seesToast('缺少跳转地址')
  await app.isAt(START)
  await app.openLink('mlapp://a/pages/gone')
  await app.isAt(HOME)
})

test('the jumper hands values on whole, whether or not their writer encoded them', async ({ app }) => {
  // The first value keeps its own question mark and both closing equals signs, so a pair may be
  // cut at its first "=" only. The second arrives as 孙&, which works only if %26 is decoded after
  // the query has been split at "&".
  const scene = mapScene({ value: `${START.slice(1)}?raw=https://a.invalid/?t=YQ==&encoded=%E5%AD%99%26` })
  await app.open(JUMPER, { query: { scene }, storage: { live_id: 9 } })
  await app.isAt(START, { raw: 'https://a.invalid/?t=YQ==', encoded: '孙&' })
  // The 9 stored beforehand has to go, since the code just followed names no live_id.
  expect(await app.stored('live_id')).toBeUndefined()
})

test('a member invitation waits for a stranger to sign in, and may be declined', async ({ app }) => {
  const scene = mapScene({ value: 'pages/login/index?sharer_id=4&sharer_name=陈晓岚&member_table_id=1&mode=1' })
  await app.open(JUMPER, { query: { scene } })
  await app.isAt('/pages/login/index', { sharer_name: '陈晓岚' })
  await app.tap('返回')
  await app.sees('健康讲堂')
  // The invitation is held back while nobody is signed in, even though the home page is showing.
  await expect(app.text('陈晓岚邀请您加入')).toBeHidden()

  await app.page.getByRole('tab', { name: '我的' }).click()
  await app.tap(/去登录/)
  await app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()
  await app.tap('微信登录')
  await app.answerDevice('微信授权', '成功', 'customer')
  await app.isAt(HOME)
  await app.answerModal('陈晓岚邀请您加入', '暂不加入')
  // Declining sends nothing to the server and also forgets the invitation, so it is not put again
  // later.
  expect([requestsTo('bindMember'), await app.stored('memberSharer')]).toEqual([[], undefined])

  await app.open(JUMPER, { as: 'customer', query: { scene } })
  await app.isAt(HOME)
  await app.sees('陈晓岚邀请您加入')
  // The session ends while the question is still unanswered. The reload notices this and goes to
  // the login page, and the invitation has to outlast both.
  revokeTokens({ account: 'customer' })
  await app.page.reload()
  await app.isAt('/pages/login/index')
  expect(await app.stored('memberSharer')).toBeTruthy()

  // Her session has ended over a half-filled form, and she has not signed in since.
  await app.open(JUMPER, { as: 'customer', query: { scene }, storage: { token: '' } })
  await app.isAt(LOGIN, { sharer_name: '陈晓岚' })
})

test('an invitation that is followed in the open app waits for the sign-in and for the phone number', async ({
  app,
}) => {
  // member_table_id is empty here, and joining then goes through bindMemberNoId instead of
  // bindMember.
  const scene = mapScene({ value: 'pages/login/index?sharer_id=4&sharer_name=陈晓岚&member_table_id=&mode=1' })
  await app.open(HOME, { storage: { app_push_enabled: true } })
  await app.sees('健康讲堂')
  await app.tapNotification({ extras: { targetPage: JUMPER, query: `scene=${scene}` } })
  await app.isAt(LOGIN, { sharer_name: '陈晓岚' })
  await app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()
  await app.tap('微信登录')
  await app.answerDevice('微信授权', '成功', 'wechatOnly')
  await app.isAt(HOME)

  // Code 40004 makes the app ask for a phone number. The fault covers a single request, so the
  // attempt after the binding goes through.
  failNext({ name: 'bindMemberNoId', status: 400, code: 40004 })
  await app.answerModal('陈晓岚邀请您加入', '立即加入')
  await app.answerModal('此功能需要绑定手机', '去绑定')
  await enterSmsCode(app, '13700000009')
  await app.tap('确定')
  await app.isAt(HOME)
  // The invitation comes up again by itself after the phone number is bound; it was kept through
  // the refused attempt.
  await app.answerModal('陈晓岚邀请您加入', '立即加入')
  await expect.poll(() => app.stored('memberSharer')).toBeUndefined()
  // One request was refused for the missing number, and one followed the binding.
  expect(requestsTo('bindMemberNoId')).toHaveLength(2)
})

test('the jumper opens tab pages, and explains a code that has expired or leads nowhere', async ({ app }) => {
  // uni-app does not open a tab page with navigateTo or redirectTo, so the jumper has to treat
  // this target differently from an ordinary page.
  await app.open(JUMPER, { query: { scene: mapScene({ value: 'pages/mine/index' }) } })
  await app.isAt('/pages/mine/index')

  await app.open(JUMPER, { query: { scene: mapScene({ value: 'pages/live/files/liveRoom/index?h5_url=x' }) } })
  await app.sees('QrCodeGet接口JS：页面不存在')

  await app.open(JUMPER, { query: { scene: SceneId.valid, out: 1, pharmacy_id: 2 } })
  await app.sees('QrCodeGet接口JS：页面不存在')
  // The pharmacy is remembered although the jump itself ended in an error; having come from a
  // query, it is the string '2'.
  expect(await app.stored('pharmacy_id')).toBe('2')

  // Only the first lookup fails, so the retry button succeeds with the same scene.
  failNext({ name: 'QrCodeGet' })
  await app.open(JUMPER, { query: { scene: SceneId.valid } })
  await app.tap('重试')
  await app.isAt(DOCTORS)

  await app.open(JUMPER, { query: { scene: SceneId.expired } })
  // A refusal by the server is reported as "QrCodeGet接口", whereas the failures above, which arose
  // in the app after the lookup, carry "接口JS".
  await app.sees('抱歉系统出了个小差~', 'QrCodeGet接口：分享码已过期')
  await app.tap('返回首页')
  await app.isAt(HOME)
})

test('the jumper says so when the phone refuses to remember a live link', async ({ app }) => {
  await app.page.addInitScript(() => {
    // The original is kept and called with the storage as its this, so other keys are still
    // written and only live_id fails.
    const { setItem } = Storage.prototype
    Storage.prototype.setItem = function (key, value) {
      if (key === 'live_id') throw new Error('空间不足')
      setItem.call(this, key, value)
    }
  })
  await app.open(JUMPER, { query: { scene: mapScene({ value: 'pages/live/files/livePlayer/indexHybrid?live_id=9' }) } })
  await app.answerModal('缓存设置失败')
  await app.sees('QrCodeGet接口JS：空间不足')
})

test('push runs in the background only, and a tapped notification opens its page', async ({ app }) => {
  await app.open(START, { as: 'customer', storage: { app_push_enabled: true } })
  // Opening the app in the foreground stops push once. Leaving resumes it, and the tap that brings
  // the app back makes the second stop expected below.
  await expect.poll(() => deviceCalls('push.stop')).toHaveLength(1)
  await app.leave()
  // The optional access yields undefined until the request has been made, which lets the poll go
  // on instead of throwing.
  await expect.poll(() => requestsTo('bindJPush')[0]?.params).toMatchObject({ user: '201', type: 'wechat_user' })
  await expect.poll(() => deviceCalls('push.resume')).toHaveLength(1)

  // The keyword runs up to the semicolon, so its own "&" and "=" must survive: S.keyword=孙&= gives
  // 孙&=.
  await app.tapNotification({ deeplink: `S.page=${DOCTORS};S.keyword=孙&=;end` })
  await app.isAt(DOCTORS, { keyword: '孙&=' })
  await expect.poll(() => deviceCalls('push.stop')).toHaveLength(2)

  // The payload is a JSON string this time, not an object, and its path lacks the leading slash. A
  // tab page takes no query in uni-app, so x=1 is dropped.
  await app.tapNotification('{"extras":{"targetPage":"pages/mine/index","query":"x=1"}}')
  await expect.poll(() => app.route).toEqual({ path: '/pages/mine/index', query: {} })
})

test('the sandbox page hands the phone a link', async ({ app }) => {
  await app.open(START)
  // A second page in the same browser context, so that it can reach the app that is open in the
  // first.
  const controls = await app.page.context().newPage()
  await controls.goto(`${app.origin}/sandbox/`)
  await controls.getByText("The customer's phone").click()
  // The form is submitted as it starts, so the page expected below is the target of its own preset
  // link.
  await controls.getByRole('button', { name: 'Open this link' }).click()
  await app.isAt('/pages/mine/index')
})
