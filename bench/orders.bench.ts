/*
 * Fills the customer's order list with copies of one received order, then has the shared paging
 * helper report what appending pages costs.
 */
import { medicineOrders, OrderId } from '../sandbox/seed/orders/medicineOrders'
import { test } from '../tests/support/journey'
import { PAGES_BEYOND, reportAppendCosts } from './support/paging'

const LIST = { name: 'Order list', rowClass: 'order-card', pageSize: 10, latePage: 100 }

test('the order list appends its hundredth page as cheaply as its second', async ({ app }) => {
  test.setTimeout(300_000)
  const orders = medicineOrders()
  const model = orders.get(OrderId.received)
  // A hundred pages of ten need 1,000 orders, plus ten for each page of PAGES_BEYOND.
  for (let row = 0; row < (LIST.latePage + PAGES_BEYOND) * LIST.pageSize; row++) orders.insert(model)

  await app.open('/pages/mine/myOrders/index', { as: 'customer' })
  await reportAppendCosts(app, LIST)
})
