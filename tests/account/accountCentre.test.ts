/*
 * Walks through the account pages: updates, legal texts, push settings, web login, app sharing,
 * store application and account deletion, and finally a static crop page. Tests arrange the next
 * answer of a named request with `holdNext`, `failNext` or `answerNext`, then act, and compare the
 * screen with the recorded requests and device calls. The arrangement has to come before the
 * action that sends the request.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { publishRelease } from '../../sandbox/rest/app/appServices'
import { sceneCodes } from '../../sandbox/seed/sharing/sceneCodes'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { decodeQr } from '../support/pictures'

const MINE = '/pages/mine/index'
const PAGES = '/pages/mine/subPackages'

/**
 * The rows repeat the same button names, so the row is found by its store first.
 */
const tapInRow = (app: App, store: string, name: string) =>
  app.page.getByRole('listitem').filter({ hasText: store }).getByRole('button', { name }).click()

test('the about page claims an update only when there is one', async ({ app }) => {
  // While the answer is held, the page may only offer the check; it may call the version current
  // once the answer is in.
  const answer = holdNext({ name: 'checkApp' })
  await app.open(`${PAGES}/aboutApp/index`)
  await expect(app.button('检查更新')).toBeVisible()
  answer()
  await app.sees('当前已是最新版本')

  await app.tap('会员注册协议')
  await expect(app.page.frameLocator('iframe').getByRole('heading', { name: '用户协议' })).toBeVisible()

  publishRelease({ version: '9.0.0' })
  // A newer release exists by now, but a failed check must show its message and claim nothing.
  failNext({ name: 'checkApp', msg: '请稍后再试' })
  await app.open(`${PAGES}/aboutApp/index`)
  await app.seesToast('请稍后再试')
  await expect(app.button('检查更新')).toBeVisible()

  // The arranged failure is used up, so this visit finds version 9.0.0.
  await app.open(`${PAGES}/aboutApp/index`)
  await app.tap(/检测到新版本V9.0.0\s*立即升级/)
  await app.sees('发现新版本')
})

test('the legal web view opens the legal sites only', async ({ app }) => {
  // The third address begins with the app's own origin, but the "@" turns that part into user
  // information and makes elsewhere.invalid the host. Comparing only the beginning of the text
  // would let it through.
  for (const url of ['javascript:alert(1)', 'https://elsewhere.invalid/', `${app.origin}@elsewhere.invalid/`]) {
    await app.open(`${PAGES}/legalWeb/index`, { query: { url } })
    await app.seesToast('链接无效')
    await expect(app.page.locator('iframe')).toHaveCount(0)
    await app.isAt('/pages/index/index')
  }
  await app.open(`${PAGES}/legalWeb/index`, { query: { url: `${app.origin}/legal/privacy-qh/` } })
  await expect(app.page.locator('iframe')).toHaveCount(1)
})

test('the bundled texts name the app and its operator', async ({ app }) => {
  for (const [type, chapter] of [
    ['1.9', '1.17 例外'],
    ['2a', '四、《栖禾健康》App的权利和义务：'],
  ] as const) {
    await app.open(`${PAGES}/polAndAgr`, { query: { type } })
    await app.sees(chapter, '公司名称：杭州栖禾大药房连锁有限公司')
    // No brace, asterisk or hash may be left over from placeholders or markup.
    await expect(app.page.getByText(/[{*#]/)).toHaveCount(0)
  }
})

test('the push switch keeps a choice, and rolls back where push cannot run', async ({ app }) => {
  const toggle = app.page.getByRole('switch')
  await app.open(`${PAGES}/appSetting/index`, { as: 'customer', os: 'android' })
  await app.page.evaluate(() => sessionStorage.setItem('sandbox-denied', 'notification'))
  await toggle.click()
  await app.answerModal('需要通知权限才能收到消息推送')
  expect(deviceCalls('permissions.openSettings')).toHaveLength(1)
  // The choice stays on although the permission was denied; the user is only sent to the settings.
  expect(await app.stored('app_push_enabled')).toBe(true)

  for (const [os, refusal] of [
    ['android', '开启推送失败，请稍后重试'],
    ['ios', '当前设备不支持消息推送'],
  ] as const) {
    await app.open(`${PAGES}/appSetting/index`, { os })
    await toggle.click()
    await app.seesToast(refusal)
    // The stored choice may change a moment after the toast, hence the poll. It and the switch
    // must both end up off, or the next visit would show another state.
    await expect.poll(() => app.stored('app_push_enabled')).toBe(false)
    await expect(toggle).not.toBeChecked()
  }
})

test('the relay opens the web login with the session key, or says that there is none', async ({ app }) => {
  await app.open(`${PAGES}/homeAuth/bindOaView`, { as: 'customer', storage: { session_key: 'a+b' } })
  // The "+" has to travel as %2B, since a bare plus in a query can be read as a space.
  await expect(app.page.locator('iframe')).toHaveAttribute('src', /&sessionKey=a%2Bb#\/pages\/index\/weblogin\/$/)

  answerNext({ name: 'getLiveDomain', data: {} })
  await app.open(`${PAGES}/homeAuth/bindOaView`)
  await app.answerModal('auth_domain未配置')
})

test('the relay hears its own web view and nobody else', async ({ app }) => {
  // An order's page loads again on every change of sign-in.
  await app.open('/pages/mine/myOrders/detail', { as: 'customer', query: { id: 106 } })
  // Waiting for the first load gives the later counts a fixed start.
  await expect.poll(() => requestsTo('getOrderDetail')).toHaveLength(1)
  // A change of hash does not reload the document, so the order's page can still hear of the
  // sign-in.
  await app.page.evaluate((path) => (location.hash = path), `${PAGES}/homeAuth/bindOaView`)
  const done = app.page.frameLocator('iframe').getByRole('button', { name: '完成登录' })
  await done.waitFor()

  // This message comes from the page's own window and not from the iframe, so it must have no
  // effect.
  await app.page.evaluate(() => window.postMessage([{ key: '666' }], '*'))
  // The hover takes a round trip to the browser, which gives the message time to be handled;
  // without it, the unchanged count would prove little.
  await done.hover()
  expect(requestsTo('getOrderDetail')).toHaveLength(1)
  await done.click()
  await expect.poll(() => requestsTo('getOrderDetail')).toHaveLength(2)
})

test('staff send a download poster and an installation guide', async ({ app }) => {
  // The first load of the download settings fails, so the stores can be reached only after the
  // retry.
  failNext({ name: 'getAppDownloadConfig', msg: '配置不可用' })
  await app.open(MINE, { as: 'service' })
  await app.tap('APP下载')
  await app.tap('点击重试')

  // Holding the domain keeps the poster unfinished long enough to see the progress text.
  const release = holdNext({ name: 'getLiveDomain' })
  await tapInRow(app, '小米', '分享')
  await app.tap('微信')
  await expect.poll(() => requestsTo('getLiveDomain')).toHaveLength(1)
  await app.sees('生成中...')
  release()
  await app.tap('微信好友')
  await app.answerDevice('分享图片到微信')
  // The QR code carries only the id of the newest scene; the page, sharer and pharmacy are kept in
  // the row under that id.
  const scene = sceneCodes().rows.at(-1)
  expect(scene?.value).toBe('pages/index/index?sharer_id=5&pharmacy_id=1')
  expect(decodeQr(deviceCalls('wechat.shareImage')[0]?.filePath).text).toContain(
    `/member-login?scene=${scene?.id}&env=2`,
  )
  await app.tap('关闭')

  await tapInRow(app, '苹果', '分享')
  await app.tap('其他')
  await app.answerDevice('系统分享')
  await expect(app.page.getByRole('dialog', { name: '海报' })).toHaveCount(0)

  answerNext({ name: 'getLiveDomain', data: {} })
  await tapInRow(app, 'vivo', '分享')
  await app.tap('微信')
  await app.answerModal('落地页网址未配置')

  await tapInRow(app, '应用宝', '安装指引')
  await app.answerModal('安装指引链接未配置')
  await tapInRow(app, '小米', '安装指引')
  await app.tap('微信')
  // The device reports a failure here, so the call is recorded and the user still gets a toast.
  await app.answerDevice('分享网页到微信', '失败')
  await app.seesToast('分享失败')
  expect(deviceCalls('wechat.shareWebPage')).toMatchObject([{ title: '小米 · 安装指引' }])
})

test('a store application goes on only when every field is sound', async ({ app }) => {
  const faulty = app.page.locator('[aria-invalid=true]')
  await app.open(`${PAGES}/inviteOpenStore/index`, { as: 'customer' })
  await app.fill('机构名称', '康')
  await app.fill('机构联系人', '李秀英')
  await app.fill('机构详情地址', '文三路 1 号')
  // Opening the region picker and closing it without a choice marks the field as faulty.
  await app.tap('请点击选择')
  await app.tap('关闭')
  // The two faults are the one-character name and the region left unchosen.
  await expect(faulty).toHaveCount(2)
  await expect(app.button('提交申请')).toBeDisabled()

  await app.tap('请点击选择')
  for (const name of ['浙江省', '杭州市', '西湖区']) await app.page.getByRole('option', { name }).click()
  await app.tap('提交申请')
  // The region is settled, which leaves only the name.
  await expect(faulty).toHaveCount(1)

  await app.fill('机构名称', '康宁诊所')
  await app.tap('提交申请')
  await app.sees('您的入驻申请已提交，请等待平台审核')
})

test('a customer applies for deletion, stays signed in and takes it back', async ({ app }) => {
  const sentence = '我已了解风险并确认注销栖禾健康账号'
  await app.open(MINE, { as: 'customer' })
  await app.tap(/个人信息/)
  await app.tap('注销账号')
  await app.tap('《注销协议》')
  // A click at the screen's edge must leave the agreement open; its text is still there
  // afterwards.
  await app.page.mouse.click(5, 400)
  await app.sees('1. 注销后果')
  await app.tap('关闭')
  await app.tap('已慎重考虑，确认注销')

  // The sentence has to match exactly, and one trailing space is enough to keep the button
  // disabled.
  await app.fill('注销声明', `${sentence} `)
  await expect(app.button('提交申请')).toBeDisabled()
  await app.fill('注销声明', sentence)
  failNext({ name: 'destroyUser', msg: '请稍后再试' })
  await app.tap('提交申请')
  await app.seesToast('请稍后再试')

  const answer = holdNext({ name: 'destroyUser' })
  // Even when the answer is lost, the application has to end with the success message.
  await loseAnswer(app, 'destroyUser')
  await app.tap('提交申请')
  // `dispatchEvent` does not wait for the button to be enabled, so this second click lands while
  // the first request is still held.
  await app.button('提交申请').dispatchEvent('click')
  answer()
  await app.seesToast('提交成功')
  // Two submits make two requests; the extra click adds none.
  expect(requestsTo('destroyUser').map(({ params }) => params)).toEqual([{ reason: '' }, { reason: '' }])

  // The personal page still opens, so applying has not signed the customer out.
  await app.tap(/个人信息/)
  await app.tap('取消注销')
  await app.seesToast('取消注销成功')
})

test('the crop page scales a picture to cover the target', async ({ app }) => {
  await app.page.goto(`${app.origin}/static/a.html`)
  await app.page.getByLabel('1. 选择图片').setInputFiles('src/static/icon/logo.png')
  // Only the height is filled in; the width of 300 in the result is the page's own.
  await app.page.getByLabel('3. 目标高度 (px)').fill('100')
  await app.tap('生成裁剪图')
  await app.sees(/^目标: 300x100 \| 原图: \d+x\d+ \| 缩放比: \d\.\d{4} \(已自动裁剪\)$/)
})
