import { medicineOrders, OrderId } from '../sandbox/seed/orders/medicineOrders'
import { test } from '../tests/support/journey'
import { median, meter, report } from './support/measure'

const PAGE_SIZE = 10
const LAST_PAGE = 102
/** The framework reports the end of a list at most every 200 ms. */
const SCROLL_PAUSE_MS = 250

test('the order list appends its hundredth page as cheaply as its second', async ({ app }) => {
  test.setTimeout(300_000)
  const orders = medicineOrders()
  const model = orders.get(OrderId.received)
  while (orders.rows.length <= LAST_PAGE * PAGE_SIZE) orders.insert(model)

  const shows = (page: number) =>
    app.page.waitForFunction(
      (count) => document.getElementsByClassName('order-card').length >= count,
      page * PAGE_SIZE,
      { polling: 100 },
    )

  await app.open('/pages/mine/myOrders/index', { as: 'customer' })
  await shows(1)
  const { cost } = await meter(app.page)
  const costs: number[] = []
  for (let page = 2; page <= LAST_PAGE; page++) {
    await app.page.waitForTimeout(SCROLL_PAUSE_MS)
    costs[page] = await cost(async () => {
      await app.scrollToEnd()
      await shows(page)
    })
  }

  const early = median(costs.slice(2, 5))
  const late = median(costs.slice(98, 103))
  report({ name: 'Order list: append page 2', value: early, unit: 'ms' })
  report({ name: 'Order list: append page 100', value: late, unit: 'ms' })
  report({ name: 'Order list: page 100 against page 2', value: late / early, unit: '×', limit: 2 })
})
