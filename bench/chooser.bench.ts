import { MedicineId, medicines } from '../sandbox/seed/shop/medicines'
import { quoteIdOf, quotes } from '../sandbox/seed/shop/quotes'
import { test } from '../tests/support/journey'
import { median, meter, report } from './support/measure'

const FEW = 20
const MANY = 500
const TICKS = 15
/** The framework reports the end of a list at most every 200 ms. */
const SCROLL_PAUSE_MS = 250

test('a tick in the product chooser costs no more in a long list', async ({ app }) => {
  test.setTimeout(180_000)
  while (medicines().rows.length < MANY) {
    const { id } = medicines().insert(medicines().get(MedicineId.cold))
    quotes().insert({ ...quotes().get(quoteIdOf(MedicineId.cold)), medicine_id: id })
  }

  await app.open('/pages/pharmacy/combo/comp/choose', { as: 'admin', query: { mode: 1 } })
  const { cost } = await meter(app.page)

  // From inside the page, since finding an element from outside would cost more than the tick.
  const count = () => app.page.evaluate(() => document.getElementsByClassName('chooser-card').length)
  const tick = (at: number) =>
    app.page.evaluate((row) => (document.getElementsByClassName('product-row__main')[row] as HTMLElement).click(), at)

  async function tickCost(rows: number) {
    while ((await count()) < rows) {
      await app.scrollToEnd()
      await app.page.waitForTimeout(SCROLL_PAUSE_MS)
    }
    await app.page.evaluate(() => document.getElementsByClassName('chooser-card')[0]?.scrollIntoView())
    await app.page.waitForTimeout(SCROLL_PAUSE_MS)
    const costs: number[] = []
    for (let at = 0; at < TICKS; at++) costs.push(await cost(() => tick(at % 5)))
    return median(costs)
  }

  const few = await tickCost(FEW)
  const many = await tickCost(MANY)
  report({ name: `Chooser: a tick among ${FEW} rows`, value: few, unit: 'ms' })
  report({ name: `Chooser: a tick among ${MANY} rows`, value: many, unit: 'ms' })
  report({ name: `Chooser: ${MANY} rows against ${FEW}`, value: many / few, unit: '×', limit: 2 })
})
