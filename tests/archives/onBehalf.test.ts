/*
 * Follows staff who order on behalf of a customer, from the choice of a package or single products
 * through the cart to the order form and its two ways of submitting. Results are read from the
 * sandbox's order rows and its request log, so that doubled or incomplete orders show up even when
 * the page looks right. The cart, the address and the price belong to one trainee and one
 * pharmacy, and several tests change one of these to see that the rest is kept or dropped as it
 * should be.
 */
import { OrderStatus } from '@/features/orders/medicineOrders/codes'
import { failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { medicineOrders } from '../../sandbox/seed/orders/medicineOrders'
import { PackageId, packages } from '../../sandbox/seed/shop/packages'
import { StudentId, students } from '../../sandbox/seed/trainees/students'
import type { App } from '../support/App'
import { tapOnCard } from '../support/archives'
import { expect, test } from '../support/journey'
import { storedTarget } from '../support/orderTargets'
import { chooseFromMenu, SUB_PAGES, TRAINEE_LIST } from '../support/trainees'

const FORM = `${SUB_PAGES}/placeOrderBehalf`
const ADDRESS = '张丽 13800000011 浙江省杭州市西湖区文三路 90 号'

/**
 * Fills the address fields from one line of text and waits for the receiver's name, so that a
 * submit right after it does not find the fields empty.
 */
async function recogniseAddress(app: App) {
  await app.fill('智能识别：', ADDRESS)
  await app.tap('粘贴并识别')
  await expect(app.page.getByLabel('收货人名：')).toHaveValue('张丽')
}

test('staff order a package at a lower price with a deposit, for the customer to confirm, and start afresh for the next', async ({
  app,
}) => {
  await app.open(TRAINEE_LIST, { as: 'assistant' })
  await chooseFromMenu(app, '李秀英', '非药品下单')
  // Both of these requests fail once, and the order must still be possible and carry the right
  // `sale_customer_id`.
  failNext({ name: 'setStudentUserId' })
  failNext({ name: 'getPharmacySet' })
  await tapOnCard(app, '居家健康监测套餐', '代客下单')
  await app.tap('代客-需客户支付并确认')
  await app.seesToast('请输入收货人名')

  await app.button('修改').first().click()
  await app.fill('一口价', '300')
  await app.page.getByRole('radio', { name: '预付金 + 货到付款' }).click()
  await app.fill('预付金额', '50')
  await app.tap('确定')
  await app.sees('一口价：', '（￥50.00）预付金 + 货到付款')
  await recogniseAddress(app)
  await app.button('代客-需客户支付并确认').dblclick()
  await app.seesToast('提交成功')

  const order = medicineOrders().rows.at(-1)
  await app.isAt('/pages/pharmacy/order/detail', { id: String(order?.id), onlyShare: '1' })
  // An array pattern must match in length too, so this also proves that the double click sent one
  // order.
  expect(requestsTo('substitutudePutOrder')).toMatchObject([{ params: { sale_customer_id: 1 } }])
  // Of the 300 agreed, 50 are paid online, which leaves 300 − 50 = 250 for delivery.
  expect(order).toMatchObject({
    user_id: 1,
    order_status: OrderStatus.awaitingCustomer,
    items: [{ id: PackageId.nonDrug }],
    total_price: 300,
    online_pay_amount: 50,
    cash_on_delivery_amount: 250,
  })

  await app.back()
  // The form is still filled after going back, so a second submit could repeat the order by
  // mistake; the page asks first.
  await app.tap('代客-需客户支付并确认')
  await app.answerModal('该订单已提交，确定再下一单吗？', '取消')
  await app.tap('选择学员')
  await tapOnCard(app, '刘桂芳', '选择')
  await app.isAt(FORM)
  // Address and price were agreed with the first customer and must not pass to the next trainee.
  for (const label of ['智能识别：', '收货人名：']) await expect(app.page.getByLabel(label)).toHaveValue('')
  await expect(app.text('一口价：')).toBeHidden()
})

test('staff fill a cart and order it at once for another trainee', async ({ app }) => {
  await app.open(TRAINEE_LIST, { as: 'assistant' })
  await chooseFromMenu(app, '李秀英', '非药品下单')
  await app.page.getByRole('tab', { name: '单品' }).click()
  for (const product of ['鱼油', '鱼油', '血压计']) await tapOnCard(app, product, '添加')
  // The badge counts kinds of products: 鱼油 was added twice and 血压计 once, which makes 2 and not 3.
  await expect(app.button('购物车')).toHaveText('2')
  // Leaving and coming back for the same trainee keeps the cart.
  await app.back()
  await chooseFromMenu(app, '李秀英', '非药品下单')
  await expect(app.button('购物车')).toHaveText('2')
  await app.tap('购物车')
  await tapOnCard(app, '鱼油', '增加数量')
  await app.tap('代客下单')
  await app.sees('2 种')

  await app.tap('选择学员')
  await tapOnCard(app, '张德顺', '展开')
  await app.sees('累积红包金额:')
  await tapOnCard(app, '刘桂芳', '选择')
  await app.isAt(FORM)
  // The name of a trainee chosen from the list is locked, but the phone that this one lacks can be
  // typed, and the order stores it with the trainee.
  await expect(app.page.getByLabel('学员名称：')).toBeDisabled()
  await app.fill('学员手机：', '13711112222')
  await recogniseAddress(app)
  await app.tap('代客-直接下单')
  await app.isAt(`${SUB_PAGES}/shoppingCart`)
  await app.sees('暂无套餐数据')

  const trainee = students().get(StudentId.withoutPhone)
  const order = medicineOrders().rows.at(-1)
  const [oil, meter] = order?.items ?? []
  expect(trainee.phone).toBe('13711112222')
  expect(order).toMatchObject({ student_id: trainee.id, items: [{ num: 3 }, { num: 1 }] })
  // Prices are decimal fractions, whose products and sums may differ in the last digits, so the
  // totals are compared approximately.
  expect(order?.total_price).toBeCloseTo(Number(oil?.price) * 3 + Number(meter?.price))
  expect(requestsTo('substitutudePutOrder')[0]?.params).toMatchObject({ sale_customer_id: trainee.sale_customer_id })
})

test('an order names the package shown, waits for its customer, and warns after no answer', async ({ app }) => {
  Object.assign(packages().get(PackageId.nonDrug), { pay_method: 'deposit', deposit: 50 })
  failNext({ name: 'comboDetail' })
  // The customer's id is held back until after the submit. The order has to wait for it, as the
  // `sale_customer_id` in the single request below shows.
  const release = holdNext({ name: 'setStudentUserId' })
  await app.open(FORM, { as: 'assistant', query: { id: PackageId.nonDrug }, storage: storedTarget('nonDrug') })
  await app.tap('重试')
  await app.sees('（￥50.00）预付金 + 货到付款')
  await recogniseAddress(app)
  // Unlike `fill`, this obeys the field's greatest length.
  await app.page.getByLabel('收货手机：').selectText()
  await app.page.keyboard.insertText('0571-88889999')
  // A 504 leaves open whether the order was stored. The page must not call it failed or send it
  // again, but leads staff to the orders to look.
  failNext({ name: 'substitutudePutOrder', status: 504 })
  await app.tap('代客-需客户支付并确认')
  release()
  await app.answerModal('没有收到服务器的答复', '查看订单')
  expect(requestsTo('substitutudePutOrder').map(({ params }) => params)).toMatchObject([
    {
      sale_customer_id: 1,
      amount: 338,
      pay_method: 'deposit',
      deposit: 50,
      medicines: [{ quote_id: PackageId.nonDrug, num: 1 }],
      address: { phone: '0571-88889999' },
    },
  ])
  await app.isAt('/pages/pharmacy/order/index')
})

test('another pharmacy brings its own products and an empty cart', async ({ app }) => {
  await app.open(`${SUB_PAGES}/selectProduct`, { as: 'manager', storage: storedTarget('nonDrug') })
  await app.page.getByRole('tab', { name: '单品' }).click()
  await tapOnCard(app, '鱼油', '添加')
  await app.tap(/^药店：/)
  await app.page.getByRole('radio', { name: '滨江店' }).click()
  await app.tap('确认选择')
  await expect(app.button(/^药店：/)).toContainText('滨江店')
  // A product of the first pharmacy cannot be ordered from the second, so the badge has to be
  // empty again.
  await expect(app.button('购物车')).toHaveText('')
  // Requests for the first pharmacy are in the log as well, so the latest one counts, and it may
  // come a little after the name has changed.
  await expect.poll(() => requestsTo('getQuoteMedicine').at(-1)?.params.pharmacy_id).toBe('2')
})
