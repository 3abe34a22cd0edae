/*
 * Takes orders from the checkout page through address, confirmation and payment to the order list,
 * and checks the sandbox's order rows beside what the page shows. One confirmation may create only
 * one order, and one order may be paid only once, whatever is tapped twice, refused, cancelled,
 * delayed or lost. Confirming sends editOrder and paying sends payOrder, so their request counts
 * tell a repeated step from a harmless tap. Prices, limits, pay methods and recipes are changed in
 * the sandbox, partly while the page is open, to see that it follows them.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { setPayMethod } from '../../sandbox/rest/orders/medicineOrderControls'
import { addresses } from '../../sandbox/seed/account/addresses'
import { accounts } from '../../sandbox/seed/account/users'
import { setDoctorsOnline } from '../../sandbox/seed/health/doctors'
import { medicineOrderRecord, medicineOrders, OrderId } from '../../sandbox/seed/orders/medicineOrders'
import { MedicineId } from '../../sandbox/seed/shop/medicines'
import { PackageId, packages } from '../../sandbox/seed/shop/packages'
import { quoteIdOf, quotes } from '../../sandbox/seed/shop/quotes'
import { RecipeId, recipes } from '../../sandbox/seed/health/recipes'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { enterSmsCode } from '../support/sms'

const PAYMENT = '/pages/order/payment'
const LIST = '/pages/mine/myOrders/index'
const twoPackages = { qid: PackageId.cold, num: 2 }

/**
 * Rows above OrderId.unpaid count as made by the test. This holds as long as that is the highest
 * seeded id and new ids grow.
 */
const newOrders = () => medicineOrders().rows.filter(({ id }) => id > OrderId.unpaid)

test('a first customer adds an address, orders and pays, and cannot order again by going back', async ({ app }) => {
  const query = { id: PackageId.cold }
  await app.open('/pages/index/comboDetail/index', { as: 'newcomer', query, storage: { orderListMode: 'civilian' } })
  await app.tap('立即购买')
  await app.tap('增加数量')
  // One tap on 增加数量 makes two packages at 59.90, so 119.80. The pattern allows for blanks between
  // label and amount.
  await app.sees(/商品总额\s*￥119.80/)
  await app.tap('立即购买')
  await app.sees('套餐包含以下：', /应 付：\s*￥119.8/)
  await app.tap('确认订单')
  await app.tap('添加收货地址')
  await app.fill('收货人', '王建国')
  await app.fill('手机号码', '13800000002')
  await app.fill('街道地址', '文三路 1 号')
  await app.tap('所在地区：请点击选择')
  for (const name of ['浙江省', '杭州市', '西湖区']) await app.page.getByRole('option', { name }).click()
  await app.tap('保存')
  await app.tap(/王建国/)
  await app.fill('订单备注', '工作日送')
  await app.tap('确认订单')
  await app.answerDevice('微信支付')

  await app.isAt(LIST)
  await app.page.getByRole('tab', { name: '待发货' }).click()
  await app.sees('换季感冒常备套餐', '共2件套餐 包含8件商品')
  expect(newOrders()).toMatchObject([{ pay_status: 2, online_pay_amount: 119.8, remark: '工作日送' }])

  // The checkout is still in the page history after payment. It must now offer 查看订单 instead of a
  // second confirmation, and the request count shows that just one was sent.
  await app.back()
  await app.tap('查看订单')
  await app.isAt(LIST)
  expect(requestsTo('editOrder')).toHaveLength(1)
})

test('the picked address outlasts a phone binding', async ({ app }) => {
  const user_id = accounts.wechatOnly.id
  // 王芳 is the default address and 张丽 gets picked. A page that forgot the choice would fall back to
  // 王芳, which makes the loss visible.
  for (const name of ['王芳', '张丽']) {
    addresses().insert({
      user_id,
      name,
      phone: '13800000011',
      region: '浙江省',
      address: name,
      is_default: name === '王芳',
    })
  }
  await app.open(PAYMENT, { as: 'wechatOnly', query: twoPackages })
  await app.tap(/配送至/)
  await app.tap(/张丽/)
  // This refusal makes the page ask for a phone number in the middle of the order.
  failNext({ name: 'editOrder', status: 400, code: 40004 })
  await app.tap('确认订单')
  await app.answerModal('此功能需要绑定手机', '去绑定')
  await enterSmsCode(app, '13700000009')
  await app.tap('确定')
  await app.isAt(PAYMENT)
  // The second createOrder shows that the page has loaded its data again after the binding. Only
  // then does the check for 张丽 mean anything.
  await expect.poll(() => requestsTo('createOrder')).toHaveLength(2)
  await app.sees('收货人：张丽')
  await app.tap('确认订单')
  await app.answerDevice('微信支付')
  await app.isAt(LIST)
  expect(newOrders()).toMatchObject([{ address: { name: '张丽' } }])
})

test('double taps, a refusal, a cancel and a failure leave one order, paid once', async ({ app }) => {
  await app.open(PAYMENT, { as: 'customer', query: twoPackages })
  // Only the payment is refused, so the order already exists, and each later attempt has to pay
  // that one and not create another.
  failNext({ name: 'payOrder', status: 400, code: 401108, msg: '账户存在风险' })
  await app.button('确认订单').dblclick()
  await app.sees(/用户201于\d{4}-\d\d-\d\d \d\d:\d\d支付申请失败，账户存在风险/)
  await app.answerModal('支付申请失败')

  const release = holdNext({ name: 'payOrder' })
  await app.button('重新支付').dblclick()
  release()
  await app.answerDevice('微信支付', '取消')
  await app.seesToast('取消支付')
  await app.tap('重新支付')
  await app.answerDevice('微信支付', '失败')
  await app.tap('重新支付')
  await app.answerDevice('微信支付')

  await app.isAt(LIST)
  expect(newOrders()).toMatchObject([{ pay_status: 2 }])
  // One request each for the refused, the cancelled, the failed and the successful attempt. The
  // two double clicks must add none.
  expect(requestsTo('payOrder')).toHaveLength(4)
})

test('a payment that the server books late is not taken again, even after a restart', async ({ app }) => {
  await app.open(PAYMENT, { as: 'customer', query: twoPackages })
  await app.tap('确认订单')
  await app.sees('微信支付')
  // Taken before the payment is confirmed, so this record still shows the order as unpaid.
  const [data] = newOrders().map(medicineOrderRecord)
  await app.answerDevice('微信支付')
  await app.isAt(LIST)

  // For six answers the server seems not to know of the payment. The detail page therefore still
  // offers 支付订单, and the app has to remember by itself that money may have been taken.
  answerNext({ name: 'getOrderDetail', data, times: 6 })
  await app.page.getByRole('link', { name: data?.order_code }).click()
  await app.tap('支付订单')
  await app.seesToast('支付结果确认中')
  // A reload clears what the page holds in memory, so the knowledge of the payment has to outlast
  // it.
  await app.page.reload()
  await app.tap('支付订单')
  await app.seesToast('支付结果确认中')
  await app.quiet()
  await app.comeBack()
  // With the old answers used up, the return shows the order's real state.
  await app.sees('订单待商家确认')
  expect(deviceCalls('payment.request')).toHaveLength(1)
})

test('nothing on the page can change while its order is sent', async ({ app }) => {
  await app.open(PAYMENT, { as: 'customer', query: twoPackages })
  const address = app.button(/配送至/)
  // The button has to be there before the order is sent, or the timeout below would also come from
  // a page that never loaded.
  await address.waitFor()
  const release = holdNext({ name: 'editOrder' })
  await app.tap('确认订单')
  await expect.poll(() => requestsTo('editOrder')).toHaveLength(1)
  // The return brings other answers.
  await app.comeBack()
  await app.quiet()
  // A trial click runs the checks for a click without performing it, so the timeout is the proof
  // that the address can't be changed.
  await expect(address.click({ trial: true, timeout: 1000 })).rejects.toThrow('Timeout')
  release()
})

test('the way back stays open while an order is sent', async ({ app }) => {
  await app.open(PAYMENT, { as: 'customer', query: twoPackages })
  const release = holdNext({ name: 'editOrder' })
  await app.tap('确认订单')
  await expect.poll(() => requestsTo('editOrder')).toHaveLength(1)
  // The header button has to respond although the rest of the page is locked by the request still
  // being held.
  await app.page.locator('.uni-page-head-btn').first().click()
  await app.isAt('/pages/index/index')
  // Shows that the lock stayed behind with the checkout and doesn't cover the page now in front,
  // even before the answer arrives.
  await app.page.getByRole('tab', { name: '我的' }).click()
  release()
})

test('an order whose payment was cancelled waits under "待付款", where it is cancelled and deleted', async ({
  app,
}) => {
  await app.open(PAYMENT, { as: 'customer', query: twoPackages })
  await app.tap('确认订单')
  await app.answerDevice('微信支付', '取消')
  await app.seesToast('取消支付')
  await app.sees('重新支付')

  await app.open('/pages/mine/index', { as: 'customer' })
  await app.tap(/待付款/)
  // Looked up anew at each use, so the same locator first finds the new order and later shows what
  // is left after the deletion.
  const cards = app.page.getByRole('link', { name: /^订单 / })
  await cards.filter({ hasText: '换季感冒常备套餐' }).click()
  await app.tap('取消订单')
  await app.fill('取消原因', '不需要了')
  await app.tap('确认')
  await app.seesToast('操作成功')
  await app.tap('更多')
  await app.chooseAction('删除订单')
  await app.answerModal('确定删除订单吗？')
  await app.seesToast('删除成功')
  await expect(cards).toHaveText([/感冒灵颗粒/])
  await expect(cards).not.toContainText('套餐')
})

test('a confirmation without an answer leads to the list, where the order stands', async ({ app }) => {
  await app.open(PAYMENT, { as: 'customer', query: twoPackages })
  // The page can't know whether the order was booked. It must neither send it again nor go on to
  // payment, but point to the list, where exactly one order stands.
  await loseAnswer(app, 'editOrder')
  await app.tap('确认订单')
  await app.answerModal('没有收到服务器的答复', '查看订单')
  await app.isAt(LIST)
  expect(newOrders()).toHaveLength(1)
  expect([requestsTo('editOrderAddress'), deviceCalls('payment.request')]).toEqual([[], []])
})

test('a purchase list paid on delivery is ordered at the price shown, and goes to the list without a payment', async ({
  app,
}) => {
  setPayMethod({ payMethod: 'cod' })
  failNext({ name: 'createOrder' })
  // The query names the package as well, but the list takes precedence: three at 15.80 make 47.40,
  // and 6 for delivery gives 53.40.
  const cartList = [{ quote_id: quoteIdOf(MedicineId.cold), num: 3 }]
  await app.open(PAYMENT, { as: 'customer', query: { ...twoPackages, cartList, cart_ids: '4,7' } })
  await app.tap('重试')
  await app.sees(/运 费：\s*￥6/, /货到付款：\s*￥53.4/)
  // The price rises after the page has shown the old one. The first confirmation must report that
  // instead of ordering silently, and the new total is 3 times 16 plus 6, so 54.
  quotes().get(quoteIdOf(MedicineId.cold)).price = 16
  await app.tap('确认订单')
  await app.answerModal('订单金额已更新')
  await app.sees(/货到付款：\s*￥54/)
  await app.tap('确认订单')

  await app.isAt(LIST)
  // The cart ids come in as the text 4,7 and have to go out as numbers.
  expect(requestsTo('editOrder')[0]?.params).toMatchObject({ medicines: cartList, cart_ids: [4, 7] })
  expect(deviceCalls('payment.request')).toEqual([])
})

test("a package is paid on its own terms, and a medicine's limit per order holds", async ({ app }) => {
  // Two deposits of 15 make the 30.00 to pay now. The rest of 119.80, that is 89.80, is due on
  // delivery.
  Object.assign(packages().get(PackageId.cold), { pay_method: 'deposit', deposit: 15 })
  await app.open(PAYMENT, { as: 'customer', query: twoPackages })
  await app.tap('确认订单')
  await app.sees(/支付 ¥30\.00/)
  expect(newOrders()).toMatchObject([{ pay_method: 'deposit', cash_on_delivery_amount: 89.8 }])

  const quote_id = quoteIdOf(MedicineId.cold)
  // Three are asked for where two are allowed, so the page has to name the limit.
  quotes().get(quote_id).limit = 2
  await app.open(PAYMENT, { as: 'customer', query: { cartList: [{ quote_id, num: 3 }] } })
  await app.seesToast('每单限购2件')
})

test('a pending prescription leads to a doctor who is online, a rejected one nowhere', async ({ app }) => {
  await app.open(PAYMENT, { as: 'customer', query: { recipe_id: RecipeId.rejected } })
  await app.sees('处方已拒绝')
  // A rejected recipe offers neither way on, neither ordering nor seeing a doctor.
  await expect(app.button(/确认订单|问诊开方/)).toHaveCount(0)

  setDoctorsOnline({ online: false })
  await app.open(PAYMENT, { as: 'customer', query: { recipe_id: RecipeId.pending } })
  await app.tap('问诊开方')
  await app.answerModal('暂无医生在线哦，请稍后再咨询')

  setDoctorsOnline({ online: true })
  await app.tap('问诊开方')
  await app.isAt('/pages/webView/index', { type: 'doctor', recipe_id: '2', member_id: '1', skill_group_id: '2' })
  // The recipe is approved while the user is in the web chat. On return the page has to load it
  // anew and offer the order instead of the doctor.
  recipes().get(RecipeId.pending).status = 'approved'
  await app.back()
  await expect(app.button('确认订单')).toBeVisible()
})
