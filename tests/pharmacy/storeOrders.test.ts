/*
 * Takes pharmacy orders through confirmation, shipping, cancelling and sharing, in the roles of
 * admin, service, manager and customer. Orders are changed behind the app's back with helpers such
 * as markOrderPaid and shipOrder, as a customer or colleague would do. The tests then check that
 * the app notices, on return, on reload or when an action is refused. Where an action must not
 * happen twice, the recorded requests are compared as a whole list.
 */
import { failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { markOrderPaid, shipOrder } from '../../sandbox/rest/orders/medicineOrderControls'
import { acceptForCustomer } from '../../sandbox/rest/orders/medicineOrders'
import { setErpSync } from '../../sandbox/rest/pharmacy/storeOrders'
import { revokeTokens } from '../../sandbox/seed/account/users'
import { MallOrderId } from '../../sandbox/seed/orders/mallOrders'
import { medicineOrderRecord, medicineOrders, OrderId } from '../../sandbox/seed/orders/medicineOrders'
import { StoreOrderId } from '../../sandbox/seed/pharmacy/storeOrders'
import type { App } from '../support/App'
import { chooseOption, inBinjiang, openFromMine, openTab } from '../support/backOffice'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { signInAgain } from '../support/signInAgain'

const DETAIL = '/pages/pharmacy/order/detail'

const cards = (app: App) => app.page.getByRole('link', { name: /^订单 / })
/**
 * Finds the card by the order code that belongs to the id, because the label shows the code and
 * not the id.
 */
const card = (app: App, id: number) =>
  app.page.getByRole('link', { name: `订单 ${medicineOrderRecord(medicineOrders().get(id)).order_code}` })

test('a paid order is confirmed and shipped, and its customer sees the number', async ({ app }) => {
  // The seeded order is unpaid; staff can confirm it only after this.
  markOrderPaid({ id: OrderId.unpaid })
  await openFromMine(app, '药店订单')
  await expect(cards(app)).toHaveCount(10)
  // A missing courier list costs no more than a message: the order still opens and can be
  // confirmed.
  failNext({ name: 'getExpress_company' })
  await card(app, OrderId.unpaid).click()
  await app.seesToast('获取快递公司信息失败')
  await app.tap('确认订单')
  // The confirmation takes effect though its answer is lost, and the page has to find out by
  // itself and move on to 确认发货.
  await loseAnswer(app, 'editStoreOrderState')
  await app.answerModal('是否确认订单？')
  await expect(app.button('确认发货')).toBeVisible()

  // It is shipped later, from the list of those that wait for it.
  await app.back()
  await expect(card(app, OrderId.unpaid)).toHaveCount(0)
  await chooseOption(app, '订单状态', '待发货')
  await card(app, OrderId.unpaid).click()
  await app.tap('确认发货')
  await expect(app.button('确定')).toBeDisabled()
  await app.fill('快递单号', 'sf123456789')
  // A click on the heading takes the focus out of the field, and after that the courier is
  // recognised from the number, here by its lower-case sf.
  await app.text('填写快递单号').click()
  await app.sees('顺丰速运')
  // Prefixes mislead the app, but never once staff have chosen.
  await app.choose('快递公司', '圆通速递')
  await app.fill('快递单号', '771234567890')
  await app.tap('确定')
  await app.seesToast('操作成功')
  await app.sees('订单待收货')
  // The last request is the shipment, since the confirmation went through the same endpoint before
  // it.
  expect(requestsTo('editStoreOrderState').at(-1)?.params.express_company).toBe('圆通速递')
  await app.back()
  // The card is still in the list it was opened from, now with its new state.
  await expect(card(app, OrderId.unpaid)).toContainText('待收货')

  await app.open('/pages/mine/myOrders/detail', { as: 'customer', query: { id: OrderId.unpaid } })
  await app.tap('查看物流信息')
  await app.isAt('/pages/order/delivery')
  await app.sees('771234567890')
})

test("the staff's notice leads to the order; the ERP notice shows, and a failed reload offers no second confirmation", async ({
  app,
}) => {
  markOrderPaid({ id: OrderId.unpaid })
  setErpSync({ hasSync: true })
  await app.open('/pages/mine/subPackages/message/list', { as: 'admin' })
  await app.text('新订单待确认').click()
  await app.tap('确认订单')
  // Waits until the question is open before arming the failure, so that it hits the reload after
  // the confirmation and not an earlier load.
  await app.sees('是否确认订单？')
  failNext({ name: 'getStoreDetail' })
  await app.answerModal('是否确认订单？')
  await app.answerModal('订单已经提交给ERP系统')
  await app.sees('加载失败')
  // The old state must not stay on screen after the failed reload, or the order could be confirmed
  // again.
  await expect(app.button('确认订单')).toHaveCount(0)
  await app.tap('重试')
  await expect(app.button('确认发货')).toBeVisible()
})

test('goods are not handed over without a word of the refund that is under way', async ({ app }) => {
  await app.open(DETAIL, { as: 'admin', query: { id: StoreOrderId.shipped } })
  await app.sees('(售后中)')
  const query = { id: MallOrderId.toRefund, type: 'pickupOrder' }
  await app.open('/pages/order/civilianOrderDetail', { as: 'admin', query })
  await app.sees('(售后中)')
})

test('a package ships with one click once it has a weight, and only once', async ({ app }) => {
  await app.open(DETAIL, { ...inBinjiang(), query: { id: StoreOrderId.sfPackageToShip } })
  await app.tap('确认发货')
  await app.answerModal('请选择发货方式', '一键发货')
  await app.tap('确认')
  // The weight is checked before anything is sent, which the single request at the end bears out.
  await app.seesToast('请填写重量')
  await app.fill('预估总重量', '1.15')
  await app.fill('预估总体积', '0.002')
  await app.tap('确认')
  await app.seesToast('操作成功')
  // Clicks the dialog's last button once more from a script, which works even while the dialog is
  // closing; if it has gone already, nothing happens.
  await app.page.evaluate(() => document.querySelector<HTMLElement>('.app-dialog__buttons > :last-child')?.click())
  await app.sees('订单待收货')
  // The units change on the way: 1.15 is multiplied by 1,000 to 1150, and 0.002 by 1,000,000 to
  // 2000.
  expect(requestsTo('editStoreOrderState').map(({ params }) => params)).toMatchObject([
    { method: 'sf', weight_volumes: [{ weight: 1150, volume: 2000 }] },
  ])
})

test('a parcel on its way is not cancelled because no answer told of it', async ({ app }) => {
  await app.open(DETAIL, { ...inBinjiang(), query: { id: StoreOrderId.sfPackageToShip } })
  await app.tap('确认发货')
  await app.answerModal('请选择发货方式', '一键发货')
  await app.fill('预估总重量', '2')
  await loseAnswer(app, 'editStoreOrderState')
  // With the answer lost and the reload failing as well, the page cannot know that the parcel is
  // on its way. It still shows the order as waiting, which is how the cancelling below becomes
  // possible.
  failNext({ name: 'getStoreDetail' })
  await app.tap('确认')
  await app.seesToast('网络连接失败')
  // The form stays open with its weight, so that the user could try again.
  await expect(app.page.getByRole('spinbutton', { name: '预估总重量' })).toHaveValue('2')
  await app.tap('取消')
  await app.tap('取消订单')
  await app.tap('确认')
  // The attempt to cancel brings the real state to light: the user is told, the order is shown as
  // shipped and the dialog closes.
  await app.answerModal('订单状态已更新')
  await app.sees('订单待收货')
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
})

test('a parcel that a colleague has sent off meanwhile is not cancelled unseen', async ({ app }) => {
  await app.open(DETAIL, { ...inBinjiang(), query: { id: StoreOrderId.sfToShip } })
  await app.tap('取消订单')
  await app.fill('取消原因', '缺货')
  // Shipped after the reason has been typed, so the page learns of it only when the cancelling is
  // confirmed.
  shipOrder({ id: StoreOrderId.sfToShip })
  await app.tap('确认')
  await app.answerModal('订单状态已更新')
  await app.sees('订单待收货')
  await expect(app.page.getByRole('dialog')).toHaveCount(0)

  await app.open(DETAIL, { ...inBinjiang(), query: { id: StoreOrderId.sfPackageToShip } })
  await app.tap('取消订单')
  shipOrder({ id: StoreOrderId.sfPackageToShip })
  // Here nothing is confirmed: coming back to the app is enough to load the order and close the
  // dialog that no longer fits it.
  await app.comeBack()
  await app.sees('订单待收货')
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
})

test('a tracking number is sent after a new sign-in', async ({ app }) => {
  await app.open(DETAIL, { as: 'admin', query: { id: StoreOrderId.toShip } })
  await app.tap('确认发货')
  await app.fill('快递单号', 'SF123456789')
  await app.text('填写快递单号').click()
  await app.sees('顺丰速运')
  // Revoked only after the form is filled in, so that the session fails exactly when the number is
  // sent.
  revokeTokens({ account: 'admin' })
  // The sign-in loads the order anew, and closes nothing for a mere remark.
  medicineOrders().get(StoreOrderId.toShip).remark = '请放门口'
  await app.tap('确定')
  await app.tap('用户登录')
  await signInAgain(app, 'admin')
  await app.isAt(DETAIL)
  // The new remark proves that the order was loaded anew, and the next tap works without typing
  // the number again.
  await app.sees('请放门口')
  await app.tap('确定')
  await app.seesToast('操作成功')
})

test('an order found by its product is cancelled once, and leaves the list', async ({ app }) => {
  await openFromMine(app, '药店订单')
  await app.fill('输入商品名称搜索', '感冒常备')
  await app.tap('搜索')
  await expect(cards(app)).toHaveCount(1)
  await card(app, StoreOrderId.packageToConfirm).click()
  await app.sees('预付金 + 货到付款', /已 付：\s*￥20/)
  await app.tap('取消订单')
  await app.fill('取消原因', '缺货')
  // Held so that both clicks fall before the answer; the list of requests below must contain a
  // single cancellation.
  const answer = holdNext({ name: 'cancelStoreOrder2' })
  await app.button('确认').dblclick()
  answer()
  // Back on the list, the search for the product is still in force and finds nothing more.
  await app.sees('近期没有未处理订单~')
  expect(requestsTo('cancelStoreOrder2').map(({ params }) => params.cancel_reason)).toEqual(['缺货'])
})

test('the sales log confirms for the customer, and for the pharmacy only with the right', async ({ app }) => {
  // Moves the order to pharmacy 1 before it is opened.
  medicineOrders().get(OrderId.cashToConfirm).pharmacy_id = 1
  const query = { id: OrderId.cashToConfirm, handleRegion: false, fromSalesLog: 1 }
  await app.open(DETAIL, { as: 'service', query })
  await app.tap('代用户确认')
  await app.answerModal('是否代用户确认订单？')
  await app.seesToast('代用户确认成功')
  await app.sees('订单待商家确认')
  // The anchored pattern matches only the pharmacy's own two buttons, not 代用户确认. Service staff may
  // act for the customer but not for the pharmacy.
  await expect(app.button(/^(确认|取消)订单$/)).toHaveCount(0)

  await app.open(DETAIL, { as: 'manager', query })
  // An array of one asks for exactly one match, so the manager may confirm here but not cancel.
  await expect(app.button(/^(确认|取消)订单$/)).toHaveText(['确认订单'])
})

test('the next morning the list has the orders of the night', async ({ app }) => {
  // Has to come before the page opens, so that the eight hours below pass for the page too.
  await app.page.clock.install()
  await openFromMine(app, '药店订单')
  await expect(cards(app)).toHaveCount(10)
  await app.leave()
  // Paid while the app is in the background, so the order can appear only if the list is loaded
  // again on return.
  markOrderPaid({ id: OrderId.unpaid })
  await app.page.clock.fastForward('08:00:00')
  await app.comeBack()
  await expect(card(app, OrderId.unpaid)).toBeVisible()
})

test('an order placed for a customer can only be shared', async ({ app }) => {
  await app.open(DETAIL, { as: 'service', query: { id: OrderId.toConfirm, onlyShare: 1 } })
  await app.tap('分享')
  await expect(app.button('分享小程序')).toBeVisible()
  // The customer confirms and pays while staff are in another app.
  acceptForCustomer(medicineOrders().get(OrderId.toConfirm))
  // Payment follows the customer's acceptance, and only the two together lead to the state awaited
  // below.
  markOrderPaid({ id: OrderId.toConfirm })
  await app.comeBack()
  await app.sees('订单待商家确认')
  // Another page that opens and closes over the sheet takes the share record with it.
  await app.page.evaluate(() => (location.hash = '/pages/mine/subPackages/aboutApp/index'))
  await app.sees('检查更新')
  await app.back()
  await app.tap('分享小程序')
  // Polled, because the share reaches the device some time after the tap. The mini program opens a
  // jump page that gets only a scene.
  await expect
    .poll(() => deviceCalls('wechat.shareMiniProgram'))
    .toMatchObject([{ path: expect.stringContaining('/pages/index/jumper?scene=') }])
  // What the scene stands for is registered here: the customer's order page, with the request to
  // confirm.
  expect(requestsTo('QrCodeMap')[0]?.params).toEqual({
    value: `pages/mine/myOrders/detail?id=${OrderId.toConfirm}&need_customer_confirm=1`,
  })
  await expect(app.button('取消订单')).toHaveCount(0)
})

test('the sales screen filters orders, adds a manager and shows a team', async ({ app }) => {
  await openFromMine(app, '营销团队')
  await app.tap(/^订单状态/)
  // Closing the filter without a choice must leave it usable for the real choice that follows.
  await app.tap('关闭')
  await chooseOption(app, '订单状态', '待发货')
  await card(app, StoreOrderId.toShip).click()
  await app.sees('订单待发货')
  // From the sales screen the order can be read, but not shipped, although it is waiting for that.
  await expect(app.button('确认发货')).toHaveCount(0)
  await app.back()

  await app.tap('添加账号')
  await app.tap('确认')
  await app.seesToast('请输入姓名')
  await app.fill('销售经理姓名', '钱多多')
  await app.fill('绑定手机号码', '13900000001')
  await app.fill('渠道名称', '绍兴加盟部')
  await app.tap('确认')
  await app.seesToast('该手机号已绑定')
  // Only the number is typed again; name and channel must have survived the refusal to appear in
  // the team afterwards.
  await app.fill('绑定手机号码', '13900009999')
  await app.tap('确认')
  await app.seesToast('设置成功')
  await openTab(app, '团队')
  await app.sees('绍兴加盟部', '钱多多')

  await app.text('杭州直营一部').click()
  await app.sees('客服信息', '周小禾', '订单信息')
  await expect(cards(app)).toHaveCount(10)
  // The first ten orders are shown at once, and scrolling loads on until the list says that there
  // are no more.
  await app.scrollToEnd()
  await app.sees('暂无更多数据')
})
