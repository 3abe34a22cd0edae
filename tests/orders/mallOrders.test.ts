/*
 * Drives the consumer-product order pages in a browser against a sandbox server, from checkout and
 * payment to review, after-sale and sign-in. A test opens a page through `app`, acts as the
 * customer or staff, and checks what the page shows, often along with the recorded requests or the
 * sandbox's own rows. Faults have to be armed before the tap or page load that sends the request,
 * and a held answer stays out until its `release` is called. The helpers at the top carry the
 * steps that several tests share, and `newOrders` tells what a test created from what was seeded.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { markMallOrderPaid, shipMallOrder } from '../../sandbox/rest/orders/mallOrderControls'
import { addresses } from '../../sandbox/seed/account/addresses'
import { revokeTokens } from '../../sandbox/seed/account/users'
import { CouponId } from '../../sandbox/seed/shop/coupons'
import { LiveId } from '../../sandbox/seed/live/liveRooms'
import { MallAfterSaleId, mallAfterSales, MallOrderId, mallOrders } from '../../sandbox/seed/orders/mallOrders'
import { MallProductId } from '../../sandbox/seed/shop/mallProducts'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { pageSamples } from '../support/pageSamples'
import { signInAgain } from '../support/signInAgain'
import { pickPicture } from '../support/pictures'

const PRODUCT = '/pages/index/civilianProductDetail/index'
const CHECKOUT = '/pages/order/civilianPlaceOrder'
const DETAIL = '/pages/order/civilianOrderDetail'
const AFTER_SALE = '/pages/order/civilianAfterSaleDetail'

/**
 * Relies on `MallOrderId.unpaid` being the highest seeded id. A seeded order above it would count
 * as new and break the checks for one order or none.
 */
const newOrders = () => mallOrders().rows.filter(({ id }) => id > MallOrderId.unpaid)

/**
 * The status is the level 1 heading, so the same words on a tab or button do not match. The check
 * retries, which makes it the wait for the page after an action as well.
 */
const hasStatus = (app: App, name: string) => expect(app.page.getByRole('heading', { name, level: 1 })).toBeVisible()

/**
 * Ends only when '待选择' is shown, which means the coupons have loaded. Until then the submit button
 * is disabled.
 */
async function buy(app: App, query: { id: number; live_id?: number }) {
  await app.open(PRODUCT, { as: 'customer', query })
  await app.tap('立即购买')
  // The confirming button is found by position, so a button added after it in the dialog would be
  // clicked instead.
  await app.page.getByRole('dialog').getByRole('button').last().click()
  await app.isAt(CHECKOUT)
  await app.sees('待选择')
}

/**
 * Goes straight to checkout with a sample query. The samples are keyed by path without the leading
 * slash, hence `slice(1)`, and the sample's storage is spread first so that the extra flag adds to
 * it instead of replacing it.
 */
async function openCheckout(app: App) {
  const sample = pageSamples[CHECKOUT.slice(1)]
  await app.open(CHECKOUT, { ...sample, storage: { ...sample?.storage, app_push_enabled: true } })
  await app.sees('收货人：李秀英', '待选择')
}

/**
 * Fits only while a usable coupon is left unchosen, because the question about it is expected each
 * time. With a coupon chosen the order goes out without it.
 */
async function submitWithoutCoupon(app: App) {
  await app.tap('提交订单')
  await app.answerModal('您有可使用的优惠券', '继续下单')
}

/**
 * Two device prompts come in a fixed order: leaving for the mini program, then the payment inside
 * it. `outcome` decides only the second; a refusal of the first has to be answered by the test
 * itself.
 */
async function payInMiniProgram(app: App, outcome: '成功' | '取消' = '成功') {
  await app.tap('立即支付')
  await app.answerDevice('打开微信小程序')
  await app.answerDevice('小程序支付', outcome)
}

test('a customer orders with a coupon, pays in the mini program and finds the order paid', async ({ app }) => {
  await buy(app, { id: MallProductId.honey })
  await app.sees('收货人：李秀英')
  // This tap ends in the coupon question and sends no order, so the single request counted at the
  // end belongs to the double click.
  await app.tap('提交订单')
  await app.answerModal('您有可使用的优惠券', '去使用')
  await app.page.getByRole('radio', { name: /会员日立减券/ }).click()
  await app.sees('-¥5.00', /应付\s*¥53.00/)
  // Holding the answer keeps the first request open while the second click lands. A page that
  // failed to block it would send two requests.
  const release = holdNext({ name: 'createMallUserOrder' })
  await app.button('提交订单').dblclick()
  release()

  await hasStatus(app, '待付款')
  await app.sees(/应付\s*¥53.00/)
  // The server hears of the payment only after the customer is back.
  answerNext({ name: 'getMallOrderDetail', data: { order_status: 'pending_payment' } })
  // The answer set above still says unpaid and serves one request only, so '待发货' can appear only
  // if the page asks for the order again.
  await payInMiniProgram(app)
  await hasStatus(app, '待发货')

  // `toMatchObject` also compares the length of an array, so these two lines demand exactly one
  // payment and exactly one new order.
  expect(deviceCalls('miniProgram.pay')).toMatchObject([{ amount: '¥53.00' }])
  expect(newOrders()).toMatchObject([{ user_coupon_id: CouponId.noThreshold }])
  expect(requestsTo('createMallUserOrder')).toHaveLength(1)
  expect(await app.stored('civilian_order_draft')).toBeUndefined()
})

test('a pickup order is paid, and staff verify its code', async ({ app }) => {
  await buy(app, { id: MallProductId.footBath, live_id: LiveId.live })
  await app.sees('自提门店：浙江省杭州市西湖区文三路 128 号')
  // A pickup order shows a shop instead of a delivery address, so the name and phone number are
  // typed by hand.
  await app.fill('收货人姓名', '李秀英')
  await app.fill('收货人手机号', '13800000001')
  await submitWithoutCoupon(app)
  await payInMiniProgram(app)
  await hasStatus(app, '待自提')
  // The pickup code is read from the sandbox's new row, since the test cannot know it beforehand.
  // The defaults are there for the types.
  const { id, pickup_code = '' } = newOrders()[0] ?? {}
  await app.sees('自提码', pickup_code)
  // The buyer sees the code but not the button that verifies it; staff get the button when they
  // open the same order.
  await expect(app.button('核销')).toBeHidden()

  await app.open(DETAIL, { as: 'admin', query: { id, type: 'pickupOrder' } })
  await app.tap('核销')
  await expect(app.button('申请售后')).toBeHidden()
  await app.tap('确定')
  await app.seesToast('请输入完整的4位自提码')
  await app.page.getByLabel('自提码第1位').click()
  // `entries()` counts from 0 and the labels from 1, so the pair [1, digit] waits for '自提码第2位'.
  // Waiting for the focus proves that each digit moves it on, and keeps a fast key out of the
  // previous box.
  for (const [box, digit] of [...pickup_code].entries()) {
    await expect(app.page.getByLabel(`自提码第${box + 1}位`)).toBeFocused()
    await app.page.keyboard.type(digit)
  }
  await app.tap('确定')
  await app.seesToast('自提成功')
  await expect(app.button('核销')).toBeHidden()
})

test('a customer applies for a refund, once, and cancels the application', async ({ app }) => {
  await app.open('/pages/mine/myOrders/index', { as: 'customer' })
  await app.tap(/切换/)
  await app.seesToast('已切换为民品订单')
  // The order number ends in 301, the same id that the request is checked for below.
  await app.page.getByRole('link', { name: /订单 M.*301$/ }).click()
  await app.tap('申请售后')
  await app.page.getByRole('radio', { name: '包装破损' }).click()
  await app.tap('下一步')
  await app.page.getByRole('radio', { name: /仅退款/ }).click()
  await app.sees('共1件')
  await app.tap('提交申请')
  await app.seesToast('请填写问题描述')
  await app.fill('问题描述（必填）', '瓶盖裂了')
  await pickPicture(app, '上传')
  await app.sees('1/9')
  // Two requests are expected in the end: this failed one and the retry. Neither the lost answer
  // nor the second click may add a third.
  failNext({ name: 'createMallAfterSale' })
  await app.tap('提交申请')
  await app.seesToast('提交失败')
  await loseAnswer(app, 'createMallAfterSale')
  await app.button('提交申请').dblclick()
  await app.seesToast('提交成功')

  await app.isAt(DETAIL)
  await expect(app.button('申请售后')).toBeHidden()
  expect(requestsTo('createMallAfterSale')).toHaveLength(2)
  // Index 1 is the retry. `toEqual` refuses extra parameters, while the uploaded picture is
  // matched only by the folder in its path.
  expect(requestsTo('createMallAfterSale')[1]?.params).toEqual({
    order_id: 301,
    order_item_id: 3010,
    items: [{ id: 3010, num: 1 }],
    type: 'refund',
    reason: '包装破损',
    description: '瓶盖裂了',
    evidence: [expect.stringContaining('afterSale/')],
  })

  // One step back from the order reaches the list, so the form pages must no longer lie in
  // between.
  await app.back()
  await app.page.getByRole('tab', { name: '售后' }).click()
  await app.page.getByRole('link').filter({ hasText: '待审核' }).click()
  await app.tap('取消售后')
  await loseAnswer(app, 'cancelMallAfterSale')
  await app.tap('确定取消')
  await app.seesToast('取消成功')
  await hasStatus(app, '已取消')
})

test('the chosen address outlasts a return to the page, unless it has been deleted', async ({ app }) => {
  const other = addresses().get(2)
  await openCheckout(app)
  await app.tap(/配送至/)
  await app.page.getByRole('dialog').getByText(other.address).click()
  // The row is renamed after it was chosen, so the new name can show only if the page fetches the
  // address again on return.
  other.name = '改名后的收货人'
  await app.comeBack()
  await app.sees('收货人：改名后的收货人')

  // With the chosen address gone, the page has to fall back to the one it showed at first.
  addresses().remove(other.id)
  await app.comeBack()
  await app.sees('收货人：李秀英')
})

test('an order waits for the coupons, and asks the customer when they do not load', async ({ app }) => {
  // Armed before the page opens, because the coupons are requested as it loads. The address is
  // already there by then, so only the coupons keep the button disabled.
  const release = holdNext({ name: 'getMallUserCouponAvailable' })
  await app.open(CHECKOUT, pageSamples[CHECKOUT.slice(1)])
  await app.sees('收货人：李秀英', '加载中...')
  await expect(app.button('提交订单')).toBeDisabled()
  release()
  await app.sees('待选择')

  // A failed load does not disable the button; the tap asks the customer instead. The reload
  // succeeds because the failure covers one request, and no order may come of any of this.
  failNext({ name: 'getMallUserCouponAvailable' })
  await app.page.reload()
  await app.sees('收货人：李秀英', '加载失败，点击重试')
  await app.tap('提交订单')
  await app.answerModal('优惠券加载失败', '重新加载')
  await app.sees('待选择')
  expect(newOrders()).toEqual([])
})

test('an order whose answer names no id is not created again', async ({ app }) => {
  await openCheckout(app)
  // Without an id there is no order page to go to, so '查看订单' has to lead to the list, and nothing
  // may be sent a second time.
  answerNext({ name: 'createMallUserOrder', data: null })
  await submitWithoutCoupon(app)
  await app.seesToast('订单创建成功')
  await app.tap('查看订单')
  await app.isAt('/pages/mine/myOrders/index')
  expect(requestsTo('createMallUserOrder')).toHaveLength(1)
})

test('an order whose page was covered as it was made can be opened from there', async ({ app }) => {
  await openCheckout(app)
  // The answer is kept back until another page covers the checkout. It may then only show a toast;
  // moving to the order would pull the customer away from the page being read.
  const release = holdNext({ name: 'createMallUserOrder' })
  await submitWithoutCoupon(app)
  await app.tapNotification({ extras: { targetPage: '/pages/mine/messagePage' } })
  await app.isAt('/pages/mine/messagePage')
  // The address changes a moment before the page is there.
  await app.sees('消息')
  release()
  await app.seesToast('订单已提交，可在订单列表中查看')
  await app.back()
  await app.tap('查看订单')
  await hasStatus(app, '待付款')
})

test('after an order without an answer, the customer is told before a new one is placed', async ({ app }) => {
  await openCheckout(app)
  // The browser answers this request itself, so it never reaches the sandbox and creates nothing.
  // `times: 1` lets the second attempt through, which is why one order exists at the end.
  await app.page.route('**/api/v1/mall/order', (route) => route.fulfill({ status: 502, json: { code: 502 } }), {
    times: 1,
  })
  await submitWithoutCoupon(app)
  await app.answerModal('没有收到服务器的答复', '知道了')
  await submitWithoutCoupon(app)
  await hasStatus(app, '待付款')
  expect(newOrders()).toHaveLength(1)
})

test('the list follows a payment, and the shortcuts open the kind of orders seen last', async ({ app }) => {
  await app.open('/pages/mine/index', { as: 'customer' })
  await app.tap('全部订单')
  await app.tap(/切换/)
  await app.tap('去支付')
  await app.tap('立即支付')
  await app.answerDevice('打开微信小程序')
  // The customer comes back before paying. Up to two requests for the order are held, so the pay
  // button must become usable again without waiting for their answers.
  const release = holdNext({ name: 'getMallOrderDetail', times: 2 })
  await app.comeBack()
  await expect(app.button('立即支付')).toBeEnabled()
  release()
  await app.answerDevice('小程序支付')
  await hasStatus(app, '待发货')
  await app.back()
  await app.sees('到店自提')
  // The list was loaded before the payment; that no '去支付' is left shows that it was brought up to
  // date.
  await expect(app.button('去支付')).toHaveCount(0)

  await app.back()
  await app.tap('待发货')
  await expect(app.page.getByRole('tab', { selected: true })).toHaveText('待发货')
  // The switch names the other kind: '切换药品' means that consumer products are on show, as they were
  // seen last. After '待确认' it reads '切换民品', so that shortcut opens the medicine orders.
  await app.sees('草本养生茶', '切换药品')
  await app.back()
  await app.tap('待确认')
  await expect(app.page.getByRole('tab', { selected: true })).toHaveText('待确认')
  await app.sees('切换民品')
})

test('an order that was paid after the app had been closed shows as paid, and so does its list', async ({ app }) => {
  await app.open('/pages/mine/myOrders/index', { as: 'customer', storage: { orderListMode: 'civilian' } })
  await app.tap('去支付')
  await hasStatus(app, '待付款')
  // Marks the order as paid in the sandbox while the page still shows it unpaid, so the page
  // learns of it only on its return.
  markMallOrderPaid({ id: MallOrderId.unpaid })
  await app.comeBack()
  await hasStatus(app, '待发货')
  await app.back()
  await app.sees('到店自提')
  await expect(app.button('去支付')).toHaveCount(0)
})

test('a payment starts by itself only once, and the unpaid order can be cancelled', async ({ app }) => {
  await app.open(DETAIL, { as: 'customer', query: { id: MallOrderId.unpaid, autoPay: 1 } })
  // No pay button is tapped before this prompt: `autoPay` starts the payment. It is refused at the
  // first prompt here, and at the second one in the next line but one.
  await app.answerDevice('打开微信小程序', '取消')
  await app.seesToast('取消支付')
  await payInMiniProgram(app, '取消')

  await app.tap('取消订单')
  await app.tap('确定取消')
  await app.seesToast('请填写取消原因')
  await app.fill('取消原因', '买错了')
  // The server's own message has to reach the customer. The reason typed before is kept, since the
  // following attempts do not fill it in again.
  failNext({ name: 'cancelMallOrderByUser', msg: '请稍后再试' })
  await app.tap('确定取消')
  await app.seesToast('请稍后再试')
  await loseAnswer(app, 'cancelMallOrderByUser')
  await app.tap('确定取消')
  await app.seesToast('订单已取消')
  await hasStatus(app, '已关闭')
  await app.sees('买家取消：买错了')
  // One launch came from `autoPay` and one from the tap. A third would mean that the payment
  // started by itself again.
  expect(deviceCalls('wechat.launchMiniProgram')).toHaveLength(2)
})

test('a shipped order is received and reviewed', async ({ app }) => {
  shipMallOrder({ id: MallOrderId.toShip })
  await app.open(DETAIL, { as: 'customer', query: { id: MallOrderId.toShip } })
  await app.sees('顺丰速运', '货到付款')
  await loseAnswer(app, 'receiveMallOrder')
  await app.tap('确认收货')
  await app.answerModal('确认已收到商品吗？')
  await app.seesToast('确认收货成功')
  await app.tap('去评价')
  await app.page.getByRole('radio', { name: '4星' }).click()
  await app.fill('评价内容', ' 很香 ')
  // Beside the dialog, to put the keyboard away.
  await app.page.locator('.dialog-frame__mask').click({ position: { x: 20, y: 40 } })
  // The tap beside the dialog and the back key must both leave the review as it is: it is
  // submitted afterwards without being typed again.
  await app.pressBack()
  await loseAnswer(app, 'reviewMallOrder')
  await app.tap('提交评价')
  await app.seesToast('评价成功')
  await hasStatus(app, '已完成')
  // The spaces around ' 很香 ' are trimmed before the review is stored.
  expect(mallOrders().get(MallOrderId.toShip).reviews).toEqual([{ order_item_id: 3060, rating: 4, content: '很香' }])
})

test('a customer reports the parcel of a return', async ({ app }) => {
  await app.open(AFTER_SALE, { as: 'customer', query: { aid: MallAfterSaleId.returning } })
  // The wait is set up before the tap, because a response that came earlier would be missed. It is
  // awaited before going on, so the companies are loaded when the form is checked.
  const companies = app.page.waitForResponse(/express_company/)
  await app.tap('填写退货物流')
  await companies
  await app.tap('提交')
  await app.seesToast('请输入物流公司')
  await app.tap(/请选择物流公司/)
  await app.page.getByRole('radio', { name: '顺丰速运' }).click()
  await app.tap('确认')
  // Typed with spaces and expected as 'SF100' in the stored return.
  await app.fill('物流单号', ' SF100 ')
  await loseAnswer(app, 'shipReturnMallAfterSale')
  await app.tap('提交')
  await app.seesToast('提交成功')
  await hasStatus(app, '待收货')
  expect(mallAfterSales().get(MallAfterSaleId.returning)).toMatchObject({
    express_company: '顺丰速运',
    express_number: 'SF100',
  })
})

test('signed out, an order link offers the login page, which leads back to the order', async ({ app }) => {
  // Without `as` nobody is signed in.
  await app.open(DETAIL, { query: { id: MallOrderId.shipped } })
  await app.sees('请先登录')
  await app.tap('去登录')
  await app.isAt('/pages/login/index')
  // Leaving the login page without signing in returns to the order, where the offer must still
  // stand.
  await app.back()
  await app.isAt(DETAIL)
  await app.tap('去登录')
  expect(requestsTo('getRefundReason')).toEqual([])
  await app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()
  await app.tap('微信登录')
  await app.answerDevice('微信授权', '成功', 'customer')
  await app.isAt(DETAIL)
  await hasStatus(app, '已发货')
})

test('an order opened after the end of the session asks for one sign-in', async ({ app }) => {
  // An expiry of 1 is long past, so the app can tell by itself that the session is over. The
  // second half revokes the tokens on the server instead, after the list has loaded, so that
  // opening the order is the first to meet it.
  await app.open(DETAIL, { as: 'customer', query: { id: MallOrderId.shipped }, storage: { AuthorizationExpiry: '1' } })
  await signInAgain(app, 'customer')
  await hasStatus(app, '已发货')

  await app.open('/pages/mine/myOrders/index', { as: 'customer', storage: { orderListMode: 'civilian' } })
  await app.sees('去支付')
  revokeTokens({ account: 'customer' })
  await app.tap('去支付')
  await signInAgain(app, 'customer')
  await hasStatus(app, '待付款')
})
