/*
 * Exercises the tab with the user's own page, for visitors, customers and staff. The tests follow
 * its counters, orders, pharmacies, roles, invitations and scans, and check that what it shows
 * belongs to the account now signed in. Answers are replaced, held or failed before the tap that
 * asks for them, and the recorded requests show what was asked and what was not. The coupon test
 * runs two apps side by side on the same sandbox, one showing a code and the other redeeming it.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { awardCourseRedPacket } from '../../sandbox/rest/courses/rewards'
import { favourites } from '../../sandbox/seed/account/collections'
import { CouponId } from '../../sandbox/seed/shop/coupons'
import { MallOrderId, mallOrders } from '../../sandbox/seed/orders/mallOrders'
import { sceneCodes } from '../../sandbox/seed/sharing/sceneCodes'
import { accounts } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { pickEnvironment } from '../support/environment'
import { expect, test } from '../support/journey'
import { decodeQr } from '../support/pictures'
import { enterSmsCode } from '../support/sms'
import { touch } from '../support/touch'

const MINE = '/pages/mine/index'

const openTab = (app: App) => app.page.getByRole('tab', { name: '我的' }).click()
const consent = (app: App) => app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()
// The chats' seed maps a scene of its own whenever IM first needs it, so the newest row may be another.
const invitationScene = () => sceneCodes().rows.find(({ value }) => value.includes('inviteOpenStore'))

/**
 * The coupon is the default kind; the kind chosen here decides which codes the scan accepts.
 */
async function startScan(app: App, kind = '核销优惠券') {
  await app.tap('核销')
  await app.chooseAction(kind)
}

test('a visitor signs in from the tab, and finds counters, orders and the version', async ({ app }) => {
  await app.open('/pages/index/index')
  await openTab(app)
  await app.sees('游客', '常用功能')
  // Checked after the page's own texts are visible, or the zero would also be met by a page not
  // yet drawn.
  await expect(app.page.getByText(/我的订单|浏览历史|客服工作台|药店管理|优惠券/)).toHaveCount(0)
  await app.tap(/去登录/)
  await consent(app)
  // A visitor has nothing to count, so the counters must not have been requested before the
  // sign-in.
  expect(requestsTo('getMyoverview')).toEqual([])
  await app.tap('微信登录')
  await app.answerDevice('微信授权', '成功', 'customer')
  await app.isAt('/pages/index/index')

  // The tab was first seen as a visitor, so coming back to it must bring the customer's name and
  // counts.
  await openTab(app)
  await app.sees('李秀英', '我的订单')
  await expect(app.button('浏览历史 4')).toBeVisible()
  await expect(app.button('我的收藏 12')).toBeVisible()
  await app.tap('待收货')
  await app.isAt('/pages/mine/myOrders/subOrder')
  // The order page has to open on the tab that was tapped, not on its first one.
  await expect(app.page.getByRole('tab', { name: '待收货' })).toHaveAttribute('aria-selected', 'true')
  await app.back()
  await app.tap('关于我们')
  await app.sees('当前已是最新版本')
})

test('a pull-down counts again, and does not ask for red packets again', async ({ app }) => {
  const saved = favourites().rows.length
  // Awarded before the page opens, so that its single request for red packets has one to find.
  awardCourseRedPacket({ account: 'customer' })
  await app.open(MINE, { as: 'customer' })
  await app.sees('李秀英', 'ID：201', '红包记录')
  await expect(app.button(`我的收藏 ${saved}`)).toBeVisible()

  // Removed behind the app's back: the lower number can come only from counting anew.
  favourites().rows.pop()
  // Drags 300 pixels down and holds; the refresh belongs to the release that follows.
  const lift = await touch(app.text('ID：201'), 0, 300)
  await lift()
  await expect(app.button(`我的收藏 ${saved - 1}`)).toBeVisible()
  expect(requestsTo('getRedPacket')).toHaveLength(1)
})

test('staff sign in, and another pharmacy brings other roles and tools', async ({ app }) => {
  await app.open(MINE)
  await app.tap(/去登录/)
  await app.tap('客服登录')
  await enterSmsCode(app, accounts.manager.phone)
  await consent(app)
  await app.tap('立即登录')
  // This account has more than one pharmacy, so one must be chosen before the home page opens.
  await app.page.getByRole('radio', { name: /西湖店/ }).click()
  await app.tap('确认选择')
  await app.isAt('/pages/index/index')

  await openTab(app)
  await app.sees('客服工作台', '栖禾大药房（西湖店）', '139****0001', '杭州直营一部', '红包账户充值')
  await app.tap('切换药店')
  await app.page.getByRole('radio', { name: /滨江店/ }).click()
  // Keeps the change of pharmacy unfinished, to try the sheet while it is waiting.
  const release = holdNext({ name: 'getUserInfo' })
  await app.tap('确认选择')
  await expect(app.page.locator('uni-toast')).toBeVisible()
  // Closing the sheet now would look like a cancel.
  await app.page.mouse.click(200, 60)
  await expect(app.page.getByRole('dialog', { name: '选择药店' })).toBeVisible()
  release()
  await app.sees('药店管理', '栖禾大药房（滨江店）')
  // The tool was offered at the first pharmacy and must go with the role held there.
  await expect(app.button('红包账户充值')).toHaveCount(0)

  await app.tap('店长')
  await app.sees('我的角色')
  await app.chooseAction('客服')
  await app.tap('系统切换')
  await expect(app.page.getByRole('radio', { name: '2号' })).toBeChecked()
  await pickEnvironment(app, '1号')
  await app.seesToast('已切换为1号系统')
  await app.isAt('/pages/login/index')
})

test("the tab keeps nothing of the previous account when the next one's loads fail", async ({ app }) => {
  // A count of 7 marks the first account; the seeded favourites would not give it.
  answerNext({ name: 'getMyoverview', data: { collection_count: 7 } })
  await app.open(MINE, { as: 'manager' })
  await expect(app.button('我的收藏 7')).toBeVisible()
  await app.text('139****0001').click()
  await app.tap('切换账号')
  await app.tap('添加账号')
  await enterSmsCode(app, accounts.service.phone)
  // Fails at each attempt, so no later request can fill in the pharmacy. What the screen shows of
  // it could then only be left over.
  failNext({ name: 'getMeStore', times: Infinity })
  failNext({ name: 'getMyoverview' })
  await app.tap('确定')

  // The new number is awaited first, as the checks for absence mean something only once the
  // account has changed.
  await app.sees('客服工作台', '139****0002')
  await expect(app.page.getByText('当前药店：')).toHaveCount(0)
  await expect(app.button('我的收藏 7')).toHaveCount(0)
})

test('staff copy an invitation and share the withdrawal mini program', async ({ app }) => {
  await app.open(MINE, { as: 'service' })
  // The spaces and the line break must be removed before the id goes into a header: " wx 12\n34"
  // becomes "wx1234".
  answerNext({ name: 'getOrderApp', data: { appid: ' wx 12\n34' } })
  await app.tap('邀请门店')
  await app.chooseAction('加盟')
  await app.seesToast('门店入驻已复制')
  // The page and its parameters are stored under a scene, and the link then carries only the
  // scene's id with the environment.
  expect(invitationScene()?.value).toBe('pages/mine/subPackages/inviteOpenStore/index?type=store&mallType=franchise')
  expect(requestsTo('getClassSortLink')[0]).toMatchObject({
    params: { query: `scene=${invitationScene()?.id}&env_systeam=2` },
    headers: { wxapp: 'wx1234', platform: '1' },
  })

  // Empties one answer of the chain in each round while the others stay as they are, so each step
  // has to stop with its own message.
  for (const [name, data, message] of [
    ['QrCodeMap', {}, '生成失败'],
    ['getOrderApp', {}, '缺少小程序 AppID'],
    ['getClassSortLink', '', '短链缺失'],
  ] as const) {
    answerNext({ name, data })
    await app.tap('邀请机构')
    await app.seesToast(message)
  }

  await app.tap('红包提现小程序')
  await app.tap('微信')
  await app.answerDevice('分享小程序到微信')
  expect(deviceCalls('wechat.shareMiniProgram')).toMatchObject([{ title: '红包提现小程序' }])
})

test("staff redeem the coupon on a customer's screen", async ({ app: customer, newApp }) => {
  await customer.open(MINE, { as: 'customer' })
  await customer.tap('优惠券')
  await customer.tap('使用')
  await customer.sees('核销码', '请向工作人员出示此二维码')
  const picture = customer.page.getByRole('img', { name: '二维码' })
  // Polled, because the code may not be drawn yet when the sheet appears.
  await expect
    .poll(async () => decodeQr(await picture.screenshot()).text)
    .toBe(`{"type":"coupon","code":"${CouponId.verification}"}`)

  const staff = await newApp()
  await staff.open(MINE, { as: 'service' })
  await startScan(staff)
  // A screenshot of the customer's screen serves as the photo, so the staff's app reads the very
  // code that was shown.
  const photo = { name: 'code.png', mimeType: 'image/png', buffer: await picture.screenshot() }
  await staff.page.getByLabel('选择图片', { exact: true }).setInputFiles(photo)
  // The device is answered with what the field holds, so the decoded text has to be there first.
  await expect(staff.page.getByRole('textbox')).toHaveValue(/coupon/)
  await staff.answerDevice('扫码')
  await staff.sees('优惠券详情', '到店领艾草足浴包', '13800000001')
  // After a 502 nobody knows whether the coupon was redeemed, so a dialog says that no answer came
  // and the page stays open for another try.
  failNext({ name: 'verifyMallMarketingCoupon', status: 502 })
  await staff.tap('确认核销')
  await staff.answerModal('没有收到服务器的答复')
  await staff.tap('确认核销')
  await staff.seesToast('核销成功')

  // A click beside the sheet closes it and makes the tabs reachable.
  await customer.page.mouse.click(10, 400)
  await customer.page.getByRole('tab', { name: '已使用' }).click()
  await customer.sees('秋季养生满减券', '到店领艾草足浴包')
  await expect(customer.button('使用')).toHaveCount(0)

  failNext({ name: 'getMallUserCouponMy' })
  await customer.page.getByRole('tab', { name: '已过期' }).click()
  await customer.tap('重试')
  await customer.sees(/有效期至/)
})

test('a wrong scan asks the server nothing, and a pickup code hands the order over', async ({ app }) => {
  const order = mallOrders().get(MallOrderId.toPickUp)
  const pickupCode = JSON.stringify({ type: 'pickup', code: order.pickup_code })
  await app.open(MINE, { as: 'manager' })

  // In turn: a scan that fails, a text that is no code although "1024" is valid JSON, and a proper
  // code of the wrong kind for a coupon scan.
  for (const [outcome, text, message] of [
    ['失败', '', '扫码失败'],
    ['成功', '1024', '无效的核销码'],
    ['成功', pickupCode, '核销类型错误'],
  ] as const) {
    await startScan(app)
    await app.answerDevice('扫码', outcome, text)
    await app.seesToast(message)
  }
  expect(requestsTo('getCodePickupPreview')).toEqual([])

  // The code refused above is accepted once the scan is started for pickups.
  await startScan(app, '核销自提码（扫码）')
  await app.answerDevice('扫码', '成功', pickupCode)
  await app.sees('订单详情', '4826')
  await app.tap('确认核销')
  await app.seesToast('核销成功')
  // `order` was fetched before the scan and shows the new status, since the sandbox changes that
  // same row.
  expect(order.pickup_status).toBe('verified')
})

test('only a long press on the closing line opens the test page', async ({ app }) => {
  // Installed before the page opens, so that the page's timers run on the controlled clock.
  await app.page.clock.install()
  await app.open(MINE)
  const line = app.text('暂无更多工具~')
  await line.click()
  // A click releases at once. Three seconds, longer than the press below needs, must pass without
  // opening the test page.
  await app.page.clock.fastForward(3000)
  await app.isAt(MINE)

  // The press is never released, so 2.5 seconds on the clock are enough to make it long.
  await line.dispatchEvent('mousedown')
  await app.page.clock.fastForward(2500)
  await app.tap('生成海报')
  await app.seesToast('海报生成成功')
  // The poster lies over the page and is closed by a tap, which frees the next button.
  await app.page.getByRole('dialog', { name: '海报' }).click()
  await app.tap('跳转微信小程序')
  await app.answerDevice('打开微信小程序')
})
