/*
 * Takes each way of signing in, from WeChat, Apple and Huawei to SMS code and password, through
 * the login page and checks the stored user, the pharmacy chosen for staff and the page reached at
 * the end. The sandbox is arranged first by changing a seeded user or by making a request fail or
 * wait. The sheets of the device are answered by the test, and their last argument names the
 * account that signs in. Further tests cover the binding of a phone or a WeChat to a session that
 * already exists, and the choice of environment hidden on the login page.
 */
import { failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { isOnline } from '../../sandbox/im'
import { setLoginDisplay } from '../../sandbox/rest/account/signIn'
import { PharmacyId } from '../../sandbox/seed/pharmacy/pharmacies'
import { readSmsCode } from '../../sandbox/seed/account/sms'
import { accounts, DEMO_PASSWORD, revokeTokens, userOf } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { pickEnvironment } from '../support/environment'
import { expect, test } from '../support/journey'
import { enterSmsCode } from '../support/sms'

const HOME = '/pages/index/index'
const LOGIN = '/pages/login/index'
const DOCTORS = '/pages/index/consultation/index'
const MY_INFO = '/pages/mine/subPackages/myInfo/index'

/**
 * Looks inside the main navigation only, because the choice of a pharmacy has tabs of its own that
 * would spoil the counts.
 */
const tabs = (app: App) => app.page.getByRole('tablist', { name: '主导航' }).getByRole('tab')
/**
 * A plain click toggles the box, so a second call on the same page would take the consent back.
 */
const consent = (app: App) => app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()

async function goToLogin(app: App) {
  await tabs(app).getByText('我的').click()
  await app.tap(/去登录/)
}

/**
 * Signs in as the manager and expects the login page to be open. The fields exist only after both
 * switches have been tapped, so the order matters. It returns without waiting for the outcome,
 * which differs from test to test.
 */
async function signInWithPassword(app: App, password = DEMO_PASSWORD) {
  await app.tap('客服登录')
  await app.tap('账号密码')
  await app.fill('账号', accounts.manager.phone)
  await app.fill('密码', password)
  await consent(app)
  await app.tap('立即登录')
}

test('a customer signs in with WeChat, gains the message tab and stays signed in', async ({ app }) => {
  // What the installation brought along has to reach the server on the first sign-in: 105, 1 and 7
  // come back below as sharer_id, pharmacy_id and period_id.
  const install = { install_sharerId: 105, install_pharmacyId: 1, install_campPeriod: 7 }
  await app.open(HOME, { storage: install })
  await expect(tabs(app)).toHaveText(['首页', '课程', '我的'])
  await goToLogin(app)
  // The first tap comes without consent and only brings up the question. After the answer the same
  // button is tapped again to start the sign-in.
  await app.tap('微信登录')
  await app.answerModal('温馨提示')
  await app.tap('微信登录')
  // With the user's data held back, the moment between the toast and the home page lasts long
  // enough to check that the button cannot be tapped twice.
  const release = holdNext({ name: 'getUserInfo' })
  await app.answerDevice('微信授权', '成功', 'customer')
  await app.seesToast('登录成功')
  await expect(app.button('微信登录')).toBeDisabled()
  release()
  await app.isAt(HOME)
  await expect(tabs(app)).toHaveText(['首页', '消息', '课程', '我的'])
  await expect.poll(() => isOnline('customer')).toBe(true)
  expect(requestsTo('bindWechatUser')[0]?.params).toEqual({ sharer_id: 105, pharmacy_id: 1, period_id: 7 })

  // A fresh start has only the storage to go by, so reaching the messages shows that the session
  // was kept there.
  await app.page.reload()
  await tabs(app).getByText('消息').click()
  await app.isAt('/pages/message/index')
})

test('on iOS the message tab and the WeChat sign-in need the consent of the server', async ({ app }) => {
  setLoginDisplay({ display: false })
  await app.open(HOME, { as: 'customer', os: 'ios' })
  await expect(tabs(app)).toHaveText(['首页', '课程', '我的'])

  await app.open(LOGIN, { os: 'ios' })
  // The check for missing buttons below would pass at once on a page that has not heard from the
  // server yet. The stored answer shows that it has.
  await expect.poll(() => app.stored('login_display_ios')).toBe(false)
  await expect(app.button('立即登录')).toBeVisible()
  await expect(app.button(/^(用户登录|微信)/)).toHaveCount(0)
})

test('a manager signs in by SMS code and chooses a pharmacy', async ({ app }) => {
  const { phone } = accounts.manager
  await app.open(HOME)
  await goToLogin(app)
  await app.tap('客服登录')
  await app.fill('手机号', '12900000001')
  await app.tap('获取验证码')
  await app.seesToast('手机号格式不正确')

  await app.fill('手机号', '139 0000\u30000001')
  await expect(app.page.getByRole('textbox', { name: '手机号' })).toHaveValue(phone)
  await app.tap('获取验证码')
  await app.sees('秒后重试')
  await expect(app.page.getByLabel('模拟手机：短信')).toContainText(readSmsCode({ phone }))
  // The code goes in with a prefix, as when more than the digits is copied from the message, and
  // must still be accepted.
  await app.fill('验证码', `cj_${readSmsCode({ phone })}`)
  await consent(app)
  await app.tap('立即登录')

  await expect(app.page.getByRole('radio')).toHaveCount(2)
  // The tab narrows the two pharmacies to one and the next tab brings both back, so that the
  // search below starts from the full list. Its text begins with a space, which must not matter.
  await app.page.getByRole('tab', { name: '直播间' }).click()
  await expect(app.page.getByRole('radio')).toHaveText([/西湖店/])
  await app.page.getByRole('tab', { name: '全部' }).click()
  await expect(app.page.getByRole('radio')).toHaveCount(2)
  await app.fill('输入药店名称搜索', ' 江南大道')
  await expect(app.page.getByRole('radio')).toHaveCount(1)
  await app.page.getByRole('radio').click()
  await app.tap('确认选择')

  await app.isAt(HOME)
  await expect(app.page.getByRole('dialog', { name: '选择药店' })).toBeHidden()
  expect(await app.stored('userinfo')).toMatchObject({ roles: ['shop', 'customer_service'] })
  expect(await app.stored('service_login')).toBe('1')
  await tabs(app).getByText('我的').click()
  await app.text('139****0001').click()
  // The header of a later request shows that the choice is really in use and not just stored.
  // Headers are text, hence the String().
  await expect.poll(() => requestsTo('getDestroyUserStatus')[0]?.headers.pharmacyid).toBe(String(PharmacyId.order))
})

/**
 * Each entry pairs a change to the sandbox with the pharmacy that must be stored afterwards, where
 * undefined means none. The changes are functions, so that they run inside their own test and not
 * when the table is built.
 */
const staffCases = {
  'a default pharmacy': [() => (userOf('manager').defaultPharmacyId = PharmacyId.order), PharmacyId.order],
  'a single pharmacy': [() => (userOf('manager').rolesByPharmacy = { [PharmacyId.live]: ['shop'] }), PharmacyId.live],
  'no approved pharmacy': [() => (userOf('manager').rolesByPharmacy = { [PharmacyId.pending]: ['shop'] }), undefined],
  'a failing pharmacy list': [() => failNext({ name: 'getMeStore' }), undefined],
} as const

for (const [situation, [arrange, pharmacyId]] of Object.entries(staffCases)) {
  test(`staff with ${situation} reach the home tab unasked`, async ({ app }) => {
    arrange()
    await app.open(LOGIN)
    await signInWithPassword(app)
    await app.isAt(HOME)
    expect(await app.stored('drugStoreId')).toBe(pharmacyId)
  })
}

test('a default pharmacy that is not approved leaves the choice to the user', async ({ app }) => {
  // The default points to a pharmacy that is still pending, so it may not be taken over silently,
  // and the button stays disabled until one is chosen.
  userOf('manager').defaultPharmacyId = PharmacyId.pending
  await app.open(LOGIN, { storage: { app_push_enabled: true } })
  await signInWithPassword(app)
  await expect(app.button('确认选择')).toBeDisabled()

  // The desk picks one by itself, which closes the sheet beneath.
  await app.tapNotification({ extras: { targetPage: '/pages/salesManage/custoService/index' } })
  await expect.poll(() => app.stored('drugStoreId')).toBeTruthy()
  await app.back()
  // A pharmacy is stored by now, so the second sign-in goes straight to the home page without
  // opening the sheet.
  await app.tap('立即登录')
  await app.isAt(HOME)
})

test('a refused sign-in leaves the signed-in user alone', async ({ app }) => {
  // Starts signed in as another user with a group stored, so that it shows if a failed attempt
  // clears anything before the server has agreed.
  await app.open(LOGIN, { as: 'customer', storage: { group_id: 501 } })
  await signInWithPassword(app, 'wrong')
  await app.seesToast('账号或密码错误')
  expect(await app.stored('userinfo')).toMatchObject({ id: accounts.customer.id })
  expect(await app.stored('group_id')).toBe(501)
})

for (const { os, type, button, sheet } of [
  { os: 'ios', type: 'apple', button: '通过 Apple 登录', sheet: 'Apple 授权' },
  { os: 'harmony', type: 'huawei', button: '华为账号登录', sheet: '华为授权' },
] as const) {
  test(`a customer signs in with ${type} after backing out once`, async ({ app }) => {
    await app.open(LOGIN, { os })
    // On iOS this button is tapped once before the consent is given and then again after it.
    if (type === 'apple') await app.tap(button)
    await consent(app)
    await app.tap(button)
    await app.answerDevice(sheet, '取消')
    await app.tap(button)
    await app.answerDevice(sheet, '成功', 'customer')
    await expect(tabs(app)).toHaveCount(4)
    // The list must match in length as well, so the attempt that was cancelled may not have sent a
    // request.
    expect(requestsTo('externalLogin').map(({ params }) => params)).toMatchObject([{ type, code: 'customer' }])
  })
}

test('a WeChat customer binds a phone on demand, and is signed out when the token is revoked', async ({ app }) => {
  await app.open('/pages/mine/index', { as: 'wechatOnly' })
  await app.tap(/优惠券/)
  await app.answerModal('此功能需要绑定手机', '去绑定')
  await enterSmsCode(app, '13700000009')
  await app.tap('确定')
  await app.seesToast('绑定成功')
  await app.isAt('/pages/mine/subPackages/myCoupon/index')
  // The nickname must still be the one from WeChat: binding adds a phone to the account and does
  // not replace it.
  expect(await app.stored('userinfo')).toMatchObject({ phone: '13700000009', nick_name: accounts.wechatOnly.name })

  await app.sees('暂无优惠券')
  await app.quiet()
  revokeTokens({ account: 'wechatOnly' })
  await app.page.getByRole('tab', { name: '已使用' }).click()
  await app.isAt(LOGIN)
  expect(await app.stored('token')).toBeUndefined()
})

// Signing in as someone else on the binding page must switch accounts altogether. The id, name,
// phone and pharmacy checked at the end all belong to the service account, with nothing of the
// first user mixed in.
for (const way of ['短信', '密码']) {
  test(`on the page of a binding, another account signs in whole by ${way}`, async ({ app }) => {
    await app.open('/pages/mine/index', { as: 'wechatOnly' })
    await app.tap(/优惠券/)
    await app.answerModal('此功能需要绑定手机', '去绑定')
    if (way === '短信') await enterSmsCode(app, accounts.service.phone)
    else {
      // Without a WeChat, nothing in the answer contradicts the signed-in account.
      userOf('service').union_id = undefined
      await app.tap('客服登录')
      await app.tap('账号密码')
      await app.fill('账号', accounts.service.phone)
      await app.fill('密码', DEMO_PASSWORD)
    }
    await app.tap('确定')
    await app.isAt(HOME)
    const { id, name, phone } = accounts.service
    expect(await app.stored('userinfo')).toMatchObject({ id, nick_name: name, phone })
    expect(await app.stored('drugStoreId')).toBe(PharmacyId.live)
  })
}

test('a WeChat binding with no page below ends on its return path', async ({ app }) => {
  userOf('customer').union_id = undefined
  // Opened directly, the login page has nothing to go back to, so it has to follow the return
  // path, including the query behind it.
  await app.open(LOGIN, { as: 'customer', query: { act: 'bind-wx', return: `${MY_INFO}?scope=consumer` } })
  await app.tap('立即授权')
  await app.answerDevice('微信授权')
  await app.seesToast('绑定成功')
  await app.isAt(MY_INFO, { scope: 'consumer' })
  await app.sees('切换头像')
})

test('a page that a notification opens during a sign-in stays', async ({ app }) => {
  await app.open(LOGIN, { storage: { app_push_enabled: true } })
  await consent(app)
  const answer = holdNext({ name: 'appUserLogin' })
  await app.tap('微信登录')
  await app.answerDevice('微信授权', '成功', 'customer')
  await app.tapNotification({ extras: { targetPage: DOCTORS } })
  await app.isAt(DOCTORS)
  answer()
  // The stored user tells that the sign-in has run to its end. Only then does it mean something
  // that the notification's page is still open.
  await expect.poll(() => app.stored('userinfo')).toBeTruthy()
  await app.quiet()
  await app.isAt(DOCTORS)
})

test('the login page hides the choice of environment and backend', async ({ app }) => {
  // The clock is replaced before the app opens, so that the long press below can be timed without
  // really waiting.
  await app.page.clock.install()
  await app.open(LOGIN, { as: 'manager', storage: { env_systeam: 3 } })
  await app.sees('③')
  await app.tap('切换系统')
  await pickEnvironment(app, '1号')
  await app.seesToast('已切换为1号系统')
  expect(await app.stored('token')).toBeTruthy()

  // A short tap is tried first: after 2600 ms nothing may have opened. The press further down has
  // no release, so it counts as held for the same time and opens the choice.
  await app.text('选择其他登录方式').tap()
  await app.page.clock.runFor(2600)
  await expect(app.text(/^dev$/)).toBeHidden()

  await app.text('选择其他登录方式').dispatchEvent('mousedown')
  await app.page.clock.runFor(2600)
  await app.chooseAction('dev')
  await app.sees('选择其他登录方式（dev）', '②')
  // A change of environment kept the token, while a change of backend has to drop it.
  expect(await app.stored('token')).toBeUndefined()
})
