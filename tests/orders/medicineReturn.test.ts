/*
 * Follows the return of medicine orders through the customer's pages: applying, getting approval,
 * choosing goods and quantities, and sending the parcel. The after-sale page serves two steps,
 * chosen by `step` in its query: the application and the shipment. The tests read the sandbox's
 * after-sale rows to see what was stored, and play the pharmacy's part by changing the sandbox
 * directly.
 */
import { failNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { reviewAfterSale } from '../../sandbox/rest/orders/medicineAfterSales'
import {
  medicineAfterSales,
  medicineOrderRecord,
  medicineOrders,
  OrderId,
} from '../../sandbox/seed/orders/medicineOrders'
import { MedicineId } from '../../sandbox/seed/shop/medicines'
import { quoteIdOf } from '../../sandbox/seed/shop/quotes'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { pickPicture } from '../support/pictures'

const DETAIL = '/pages/mine/myOrders/detail'
const AFTER_SALE = '/pages/mine/subPackages/afterSale/index'

const choose = (app: App, name: string) => app.page.getByRole('radio', { name, exact: true }).click()
const firstGoods = (app: App) => app.page.getByRole('dialog').getByRole('group').first()

/**
 * Leaves the quantity as the dialog offers it. In the first test that is 2, which the stored
 * application repeats as `num: 2`.
 */
async function pickFirstGoods(app: App, amount: string) {
  await app.tap('选择退货产品')
  await firstGoods(app).getByRole('checkbox').click()
  await app.fill('退款金额', amount)
  await app.tap('确定')
}

test('a received order is applied for, approved and sent back', async ({ app }) => {
  const { order_code } = medicineOrderRecord(medicineOrders().get(OrderId.received))
  const card = app.page.getByRole('link', { name: order_code })
  await app.open('/pages/mine/myOrders/index', { as: 'customer' })
  await card.click()
  await app.tap('申请售后')
  await choose(app, '包装破损')
  await app.tap('下一步')
  await pickFirstGoods(app, '999.5')
  await app.tap(/退款方式/)
  await choose(app, '线下退款')
  await app.tap('确认')
  await pickPicture(app, '上传图片')
  await expect(app.button('删除第1张图片')).toBeVisible()
  failNext({ name: 'createAfterSale', msg: '请稍后再试' })
  await app.tap('提交申请')
  await app.seesToast('请稍后再试')
  // The first request failed and this one loses its answer, yet the double click may bring the
  // total only to two.
  await loseAnswer(app, 'createAfterSale')
  await app.button('提交申请').dblclick()

  await app.sees('(售后中)')
  expect(requestsTo('createAfterSale')).toHaveLength(2)
  expect(medicineAfterSales().rows.at(-1)?.application).toEqual({
    order_id: String(OrderId.received),
    pharmacy_id: 1,
    reason: '包装破损',
    other_reason: '',
    return_method: 'offline_refund',
    price: '999.5',
    images: [expect.anything()],
    medicines: [{ quote_id: quoteIdOf(MedicineId.calcium), num: 2 }],
  })

  // The approval happens behind the open page, so the order is left and opened again before '继续退货'
  // is expected.
  reviewAfterSale({ orderId: OrderId.received, approve: true })
  await app.back()
  await expect(card).toContainText('(售后中)')
  await card.click()
  await app.tap('继续退货')
  await app.tap('提交申请')
  await app.seesToast('请选择快递公司')
  await app.tap(/退货快递公司/)
  await choose(app, '中通快递')
  await app.tap('确认')
  await app.tap(/退货快递单号/)
  await app.fill('快递单号', '7512345678')
  await app.tap('确定')
  await loseAnswer(app, 'completeExpress')
  await app.tap('提交申请')
  await app.isAt(DETAIL)
  expect(medicineAfterSales().rows.at(-1)?.shipment).toEqual({ express_number: '7512345678', express_company_id: 2 })

  await app.back()
  await app.page.getByRole('tab', { name: '售后' }).click()
  await app.text(`原订单编号：${order_code}`).click()
  // From the after-sale tab the order is opened by its code, not by its id.
  await app.isAt(DETAIL, { code: order_code })
})

test('the goods of a package are returned in quantities that were bought', async ({ app }) => {
  // The reason is normally passed as JSON; this one cannot be parsed, and the page must still
  // open.
  await app.open(AFTER_SALE, { as: 'customer', query: { step: 1, orderId: OrderId.shipped, reason: '{' } })
  await app.sees('套餐名称:换季感冒常备套餐', '内含共3件产品')
  await pickFirstGoods(app, '20')

  // Typed amounts are brought within what was bought: 9 becomes 2, 1.7 is cut to 1, and 0 stays 0.
  // The 0 comes last, so the submit after the loop finds no goods to return and sends nothing.
  for (const [typed, kept] of [
    ['9', 2],
    ['1.7', 1],
    ['0', 0],
  ] as const) {
    await app.tap('重选退货产品')
    await firstGoods(app).locator('input').fill(typed)
    await app.tap('关闭')
    await app.sees(`x ${kept}盒`)
  }
  await app.tap('提交申请')
  await app.seesToast('请选择退货商品')
  expect(requestsTo('createAfterSale')).toEqual([])
})

test('goods that never arrived need no waybill, and the agreement is read to its end', async ({ app }) => {
  // Ties the application with id 2 to the shipped order before the page loads.
  medicineAfterSales().get(2).order_id = OrderId.shipped
  // The clock is installed before the page opens, so that its timers run on it.
  await app.page.clock.install()
  await app.open(AFTER_SALE, { as: 'customer', query: { step: 2, orderId: OrderId.shipped } })
  await app.sees('自行寄回')
  // A clock can only be paused at a time ahead of it, hence the extra minute.
  await app.page.clock.pauseAt(Date.now() + 60_000)

  await app.tap(/平台退款协议/)
  await app.page.clock.runFor(2000)
  await expect(app.button('我已阅读(5秒)')).toBeDisabled()
  // Two seconds were run and five remain on the button. No more time is run here, so reading to
  // the end is what enables it.
  await app.scrollToEnd()
  await app.tap('我已阅读')
  await app.tap('提交申请')
  // No toast is awaited after the submit, so the row is polled until the empty waybill arrives.
  await expect.poll(() => medicineAfterSales().get(2).shipment).toEqual({ express_number: '', express_company_id: 0 })
})
