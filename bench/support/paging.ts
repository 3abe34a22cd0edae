import type { App } from '../../tests/support/App'
import { median, meter, report } from './measure'

/** The framework reports the end of a list at most every 200 ms. */
const SCROLL_PAUSE_MS = 250

/** Pages that are loaded beyond the one that is judged: with as many before it, they make up its neighbourhood. */
export const PAGES_BEYOND = 4
const NEIGHBOURHOOD = 2 * PAGES_BEYOND + 1

interface Paging {
  name: string
  /** The class of a row. */
  rowClass: string
  pageSize: number
  /** The page that may cost twice what the second does. */
  latePage: number
}

/** Scrolls the open list page by page, and reports what appending a late page costs against an early one. */
export async function reportAppendCosts(app: App, { name, rowClass, pageSize, latePage }: Paging) {
  const shows = (page: number) =>
    app.page.waitForFunction(
      ({ rowClass, count }) => document.getElementsByClassName(rowClass).length >= count,
      { rowClass, count: page * pageSize },
      { polling: 100 },
    )

  await shows(1)
  const { cost } = await meter(app.page)
  const costs: number[] = []
  for (let page = 2; page <= latePage + PAGES_BEYOND; page++) {
    await app.page.waitForTimeout(SCROLL_PAUSE_MS)
    costs[page] = await cost(async () => {
      await app.scrollToEnd()
      await shows(page)
    })
  }

  const early = median(costs.slice(2, 2 + NEIGHBOURHOOD))
  const late = median(costs.slice(-NEIGHBOURHOOD))
  report({ name: `${name}: append page 2`, value: early, unit: 'ms' })
  report({ name: `${name}: append page ${latePage}`, value: late, unit: 'ms' })
  // It guards against drawing earlier rows again: without `content-visibility` the order list reads about 3.
  report({ name: `${name}: page ${latePage} against page 2`, value: late / early, unit: '×', limit: 2 })
}
