/*
 * Measures a tick in the product chooser once 500 products are drawn. The sandbox is filled first,
 * the list is then scrolled until every card is there, and only after that are the clicks timed.
 */
import { MedicineId, medicines } from '../sandbox/seed/shop/medicines'
import { quoteIdOf, quotes } from '../sandbox/seed/shop/quotes'
import { test } from '../tests/support/journey'
import { fastest, meter, reportTick } from './support/measure'

const PRODUCTS = 500
const TICKS = 15
/** The framework reports the end of a list at most every 200 ms. */
const SCROLL_PAUSE_MS = 250

test('ticking a product in the chooser', async ({ app }) => {
  test.setTimeout(180_000)
  while (medicines().rows.length < PRODUCTS) {
    const { id } = medicines().insert(medicines().get(MedicineId.cold))
    // Each copied medicine gets its own copy of the quote, tied to it by the new id.
    quotes().insert({ ...quotes().get(quoteIdOf(MedicineId.cold)), medicine_id: id })
  }

  await app.open('/pages/pharmacy/combo/comp/choose', { as: 'admin', query: { mode: 1 } })
  const { cost } = await meter(app.page)

  // From inside the page, since finding an element from outside would cost more than the tick.
  const count = () => app.page.evaluate(() => document.getElementsByClassName('chooser-card').length)
  const tick = (at: number) =>
    app.page.evaluate((row) => (document.getElementsByClassName('product-row__main')[row] as HTMLElement).click(), at)

  while ((await count()) < PRODUCTS) {
    await app.scrollToEnd()
    await app.page.waitForTimeout(SCROLL_PAUSE_MS)
  }
  // The clicks go to the first rows, so the list returns to its top and settles before the timing
  // starts.
  await app.page.evaluate(() => document.getElementsByClassName('chooser-card')[0]?.scrollIntoView())
  await app.page.waitForTimeout(SCROLL_PAUSE_MS)
  const costs: number[] = []
  // The remainder keeps to rows 0 to 4, so fifteen clicks pass over the same five rows three
  // times.
  for (let at = 0; at < TICKS; at++) costs.push(await cost(() => tick(at % 5)))
  reportTick(`${PRODUCTS} products in the chooser`, fastest(costs))
})
