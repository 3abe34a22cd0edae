/*
 * Checks the medicine order list and the two order detail pages, seen by customers, staff and
 * visitors who are not signed in. A test acts on one page and then looks at the list, the order or
 * the recorded requests, since a change made in one place has to show in the others. Several tests
 * alter a sandbox row while a page is open, so that the page holds outdated data until it asks
 * again. `recordOf` looks up the order code by which `card` finds an order in the list.
 */
import { OrderStatus } from '@/features/orders/medicineOrders/codes'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { deliverOrder } from '../../sandbox/rest/orders/medicineOrderControls'
import { setDoctorsOnline } from '../../sandbox/seed/health/doctors'
import { MallAfterSaleId, MallOrderId } from '../../sandbox/seed/orders/mallOrders'
import { medicineOrderRecord, medicineOrders, OrderId } from '../../sandbox/seed/orders/medicineOrders'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { signInAgain } from '../support/signInAgain'

const LIST = '/pages/mine/myOrders/index'
const DETAIL = '/pages/mine/myOrders/detail'

const recordOf = (id: number) => medicineOrderRecord(medicineOrders().get(id))
const cards = (app: App) => app.page.getByRole('link', { name: /^订单 / })
/**
 * Finds the card by the order code within its name, so it works on whichever tab or page lists the
 * order.
 */
const card = (app: App, id: number) => app.page.getByRole('link', { name: recordOf(id).order_code })
const openTab = (app: App, name: string) => app.page.getByRole('tab', { name, exact: true }).click()

test.describe('the order list', () => {
  test('pages, drops the answer of a tab that was left, filters, and leads on where it has no order', async ({
    app,
  }) => {
    await app.open(LIST, { as: 'customer' })
    await expect(cards(app)).toHaveCount(10)
    // A scroll can come before the list is ready to load more, so scrolling and counting are
    // repeated together. The short timeout ends a vain wait early: 10 orders on the first page, 12
    // after the second.
    await expect(async () => {
      await app.scrollToEnd()
      await expect(cards(app)).toHaveCount(12, { timeout: 500 })
    }).toPass()

    // Only the request of '待确认' is held; that of '售后' passes. The late answer is released once the
    // after-sale orders are shown, and must not replace them.
    const release = holdNext({ name: 'getOrder' })
    await openTab(app, '待确认')
    await openTab(app, '售后')
    await app.sees(`原订单编号：${recordOf(OrderId.refunded).order_code}`)
    release()

    await app.tap('筛选')
    await app.choose('搜索类型', '原订单编号')
    await app.fill('搜索值', recordOf(OrderId.returning).order_code)
    await app.page.getByRole('dialog').getByRole('button', { name: '搜索', exact: true }).click()
    await expect(app.page.getByText('原订单编号：')).toHaveCount(1)

    await openTab(app, '待付款')
    await app.sees('近期没有待付款订单')
    // The search set on the after-sale tab still applies here, which is why even the unpaid order
    // is missing and the empty list is shown.
    expect(requestsTo('getOrder').at(-1)?.params).toMatchObject({
      order_status: 'wait_pay',
      search_field: 'order_code',
    })
    await app.tap('查看民品订单')
    await app.seesToast('已切换为民品订单')
  })

  test('opens on the stored tab once, and switches to consumer products', async ({ app }) => {
    await app.open('/pages/mine/myOrders/subOrder', { as: 'customer', storage: { switchOrderType: 4 } })
    await expect(card(app, OrderId.shipped)).toBeVisible()
    await expect(app.page.getByRole('tablist', { name: '主导航' })).toHaveCount(0)
    // A single request shows that the stored tab was opened at once, without loading another one
    // first.
    expect(requestsTo('getOrder')).toHaveLength(1)

    await app.tap(/^切换/)
    await app.seesToast('已切换为民品订单')
    await app.sees('到店自提', /合计\s*¥106.00/)
    expect(requestsTo('getMallOrderList')[0]?.params).toEqual({ page: '1', page_size: '10' })
    await openTab(app, '售后')
    await app.text(/退款金额\s*¥51.60/).click()
    await app.isAt('/pages/order/civilianAfterSaleDetail', { aid: String(MallAfterSaleId.returning) })
  })

  test('opens on all consumer-product orders when another page asks for them', async ({ app }) => {
    // Both keys ask for something different, and the one for consumer products has to win. It is
    // removed once used, so the next visit is not affected.
    await app.open(LIST, { as: 'customer', storage: { openCivilianOrderList: '1', switchOrderType: 2 } })
    await app.tap('去支付')
    await app.isAt('/pages/order/civilianOrderDetail', { id: String(MallOrderId.unpaid) })
    expect(await app.stored('openCivilianOrderList')).toBeUndefined()
  })

  test('asks for a phone number before it requests anything', async ({ app }) => {
    await app.open(LIST, { as: 'wechatOnly' })
    await openTab(app, '待付款')
    await app.tap('绑定手机号')
    await app.isAt('/pages/login/index', { act: 'bind-phone' })
    // This account has no phone number yet. Neither opening the list nor changing the tab may send
    // a request.
    expect(requestsTo('getOrder')).toEqual([])
  })
})

test('an unpaid order is cancelled and deleted, and the list follows', async ({ app }) => {
  await app.open(LIST, { as: 'customer' })
  await card(app, OrderId.unpaid).click()
  await app.tap('取消订单')
  await app.fill('取消原因', '买重复了')
  // After the failure the form stays open with its text: the second attempt types nothing, and the
  // reason is still stored.
  failNext({ name: 'cancelOrder' })
  await app.tap('确认')
  await app.seesToast('服务器异常')
  await loseAnswer(app, 'cancelOrder')
  await app.tap('确认')
  await app.seesToast('操作成功')
  await app.sees('订单已取消')
  expect(medicineOrders().get(OrderId.unpaid).cancel_reason).toBe('买重复了')

  await app.back()
  // Clicking the text '已取消' within the card also proves that the list took over the new status.
  await card(app, OrderId.unpaid).getByText('已取消').click()
  await app.tap('更多')
  await app.chooseAction('删除订单')
  await app.answerModal('确定删除订单吗？')
  await app.seesToast('删除成功')
  await app.isAt(LIST)
  await expect(card(app, OrderId.unpaid)).toHaveCount(0)
  // Of 12 orders 11 are left, so a first page of 10 is still full.
  await expect(cards(app)).toHaveCount(10)
})

test('an order that its pharmacy has accepted meanwhile can no longer be changed, and shows it', async ({ app }) => {
  const order = medicineOrders().get(OrderId.unpaid)
  await app.open(LIST, { as: 'customer' })
  await openTab(app, '待付款')
  await card(app, OrderId.unpaid).click()
  await app.tap(/配送至/)
  // The status changes after the address choice was opened, so the page still offers steps that
  // the server now refuses.
  order.order_status = OrderStatus.accepted
  await app.tap(/张丽/)
  await app.seesToast('订单已不能修改地址')
  await app.tap('取消订单')
  await app.tap('确认')
  await app.seesToast('订单已不能取消')
  // The refused cancellation also makes the page show the real status and closes the form for the
  // reason.
  await app.sees('订单待发货')
  await expect(app.text('取消原因')).toBeHidden()
  await app.back()
  await expect(card(app, OrderId.unpaid)).toHaveCount(0)
  await openTab(app, '待发货')
  await expect(card(app, OrderId.unpaid)).toBeVisible()
})

test('a parcel is tracked, received and reviewed once', async ({ app }) => {
  deliverOrder({ id: OrderId.shipped })
  await app.open(LIST, { as: 'customer' })
  await openTab(app, '待收货')
  await expect(cards(app)).toHaveCount(1)
  await card(app, OrderId.shipped).click()
  await app.sees(/配送至/)
  // The address is still shown, but no longer as a button: a shipped order cannot be redirected.
  await expect(app.button(/配送至/)).toHaveCount(0)
  await app.tap('查看物流信息')
  // A list of patterns fixes both the number and the order of the entries, here with the latest
  // first.
  await expect(app.page.getByRole('listitem')).toHaveText([/已签收/, /派件中/, /运输中/, /已揽收/, /待揽收/])
  await app.back()
  await loseAnswer(app, 'takeOverOrder')
  await app.tap('确认收货')
  await app.answerModal('您已收到药品了吗？')
  // Confirming the receipt leads back to the list, where the only order of this tab is gone.
  await app.sees('近期没有待收货订单')

  await openTab(app, '待评价')
  await card(app, OrderId.shipped).click()
  await app.tap('去评价')
  await app.tap('提交')
  await app.seesToast('请选择评分')
  await app.page.getByRole('radio', { name: '4星' }).click()
  await app.sees(/^满意$/)
  await loseAnswer(app, 'evalOrder')
  await app.button('提交').dblclick()
  await app.seesToast('操作成功')
  await app.sees('订单已完成')
  await expect(app.button('去评价')).toHaveCount(0)
  // The tap without a rating sent nothing, and the double click with its lost answer sent one
  // review, with the 4 stars chosen.
  expect(requestsTo('evalOrder').map(({ params }) => params.rating)).toEqual([4])
})

test('a prepared order keeps its remark over a change of address, then is confirmed and paid', async ({ app }) => {
  // `obj` is broken JSON here; the order must load all the same.
  await app.open(DETAIL, { as: 'customer', query: { id: OrderId.toConfirm, obj: '{' } })
  await app.sees('订单待付款')
  await app.fill('订单备注', '到了先打电话')
  // The remark is typed before the address changes, so it would be lost if the page rebuilt its
  // form from the refreshed order.
  await app.tap(/配送至/)
  await app.tap(/张丽/)
  await app.sees('收货人：张丽')
  await loseAnswer(app, 'editOrder')
  await app.tap('支付订单')
  await app.answerModal('确认此订单？')
  await app.answerDevice('微信支付')
  await app.sees('订单待商家确认', '到了先打电话', /已 付：\s*￥194/)
})

test('an order placed by staff is confirmed and paid', async ({ app }) => {
  // With this flag the confirmation goes out as `c_confirmOrder`, while the test above, on the
  // same order, has it go out as `editOrder`.
  await app.open(DETAIL, { as: 'customer', query: { id: OrderId.toConfirm, need_customer_confirm: 1 } })
  await app.tap('支付订单')
  await app.answerModal('确认此订单？')
  await app.answerDevice('微信支付')
  await app.sees('订单待商家确认')
  expect(requestsTo('c_confirmOrder')).toHaveLength(1)
})

test('the second detail page pays once, even while the server lags', async ({ app }) => {
  const unpaid = recordOf(OrderId.unpaid)
  await app.open('/pages/mine/myOrders/afterSaleDetail', { as: 'customer', query: { code: unpaid.order_code } })
  await app.sees('订单待付款')
  // One answer still gives the order as unpaid, so the pay button can be tapped again after the
  // payment. That tap must bring up the new status, not a second `payOrder`.
  answerNext({ name: 'getOrderDetailByCode', data: unpaid })
  await app.button('支付订单').dblclick()
  await app.answerDevice('微信支付')
  await app.tap('支付订单')
  await app.sees('订单待商家确认')

  expect(requestsTo('payOrder')).toHaveLength(1)
})

test('a link opened signed out shows the order after the sign-in and leads on to after-sale', async ({ app }) => {
  await app.open(DETAIL, { query: { id: OrderId.received } })
  await app.tap('微信授权登录')
  await app.answerDevice('微信授权', '成功', 'customer')
  await app.tap('申请售后')
  await app.page.getByRole('radio', { name: '包装破损' }).click()
  await app.tap('下一步')
  // The reason travels as JSON text and the numbers as strings, the form in which the after-sale
  // page receives them.
  await app.isAt('/pages/mine/subPackages/afterSale/index', {
    step: '1',
    orderId: String(OrderId.received),
    reason: JSON.stringify({ id: 4, reason: '包装破损' }),
  })
})

test('an order opened after the end of the session asks for one sign-in, and leads back to a fresh list', async ({
  app,
}) => {
  await app.open(LIST, { as: 'customer' })
  await expect(card(app, OrderId.unpaid)).toBeVisible()
  await app.leave()
  // Eight days pass while the app is away, which outlasts the session. The order changes in the
  // same time, so the card in the list is outdated when it is clicked.
  await app.page.clock.setSystemTime(Date.now() + 8 * 24 * 3_600_000)
  medicineOrders().get(OrderId.unpaid).order_status = OrderStatus.accepted
  await app.comeBack()
  await card(app, OrderId.unpaid).click()
  await signInAgain(app, 'customer')
  await app.sees('订单待发货')
  await app.page.locator('.uni-page-head-btn').click()
  // The list was loaded before the sign-in; the new status on the card shows that it was fetched
  // again.
  await expect(card(app, OrderId.unpaid)).toContainText('待发货')
})

test('an order opened from a chat takes the two pages beneath it along when it closes', async ({ app }) => {
  await app.open(LIST, { as: 'customer', storage: { app_push_enabled: true } })
  await card(app, OrderId.shipped).click()
  await app.tap('查看物流信息')
  await app.sees('运输中')
  // Four pages now lie on each other: the list, an order, its parcel and the order from the chat.
  // A single step back has to land on the list, so it closes three.
  await app.tapNotification({ deeplink: `S.page=${DETAIL};S.id=${OrderId.unpaid};S.fromChat=1;end` })
  await app.sees('订单待付款')
  await app.back()
  await app.isAt(LIST)
})

test('staff who open a share see the buyer and no steps', async ({ app }) => {
  const obj = { customer: '李秀英', customer_service: { name: '周小禾' } }
  await app.open(DETAIL, { as: 'service', query: { id: OrderId.toConfirm, fromShare: 1, obj } })
  await app.sees(/客服：\s*周小禾/, /订单总额：\s*¥ 194/)
  // A count of zero also holds on an empty page, so the line above first waits until the order is
  // shown.
  await expect(app.button(/平台客服|支付订单|取消订单|配送至/)).toHaveCount(0)
  await expect(app.page.getByRole('textbox')).toHaveCount(0)
})

test('an order goes to its own doctor or to customer service, and can be confirmed once it is prescribed', async ({
  app,
}) => {
  const query = { id: OrderId.designatedDoctor }
  await app.open(DETAIL, { as: 'customer', query })
  await app.tap('问诊开方')
  await app.isAt('/pages/webView/index', { type: 'designated_doctor', seat_no: '8001' })

  // The order is opened again with no doctor online, and the same button then offers customer
  // service instead of the order's own doctor.
  setDoctorsOnline({ online: false })
  await app.open(DETAIL, { as: 'customer', query })
  await app.tap('问诊开方')
  await app.answerModal('暂无医生在线哦，安排客服为你服务')
  await app.isAt('/pages/webView/index', { type: 'service', recipe_id: '4' })

  // The prescription is played by setting the status behind the page. Going back must load the
  // order again, or '确认订单' would not appear.
  medicineOrders().get(OrderId.designatedDoctor).order_status = OrderStatus.awaitingCustomer
  await app.back()
  await app.tap('确认订单')
  await app.answerModal('确认此订单？')
  await app.isAt(LIST)
  await app.sees(recordOf(OrderId.designatedDoctor).order_code)
})
