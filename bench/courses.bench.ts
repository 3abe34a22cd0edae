import { guestVisits } from '../sandbox/seed/courses/audience'
import { addStudent } from '../sandbox/seed/trainees/students'
import type { App } from '../tests/support/App'
import { chooseTab } from '../tests/support/courses'
import { expect, test } from '../tests/support/journey'
import { median, meter, report } from './support/measure'
import { PAGES_BEYOND, reportAppendCosts } from './support/paging'

const COLUMN = '/pages/live/files/column'

/** The sandbox draws an SVG avatar for each name, and Chromium slows with every distinct SVG; real ones are bitmaps. */
const FACES = 20

/** Loads the list up to so many rows, and ticks some of the last. */
async function costOfTick(app: App, loaded: number) {
  const rows = app.page.locator('.tick-row')
  await expect
    .poll(() => app.scrollToEnd().then(() => rows.count()), { intervals: [250], timeout: 240_000 })
    .toBeGreaterThanOrEqual(loaded)

  const { cost } = await meter(app.page)
  const costs: number[] = []
  for (let at = loaded - 9; at < loaded; at++) {
    const row = await rows.nth(at).elementHandle()
    costs.push(await cost(async () => row?.evaluate((element: HTMLElement) => element.click())))
  }
  return median(costs)
}

test('ticking a trainee for a shared lesson', async ({ app }) => {
  test.setTimeout(300_000)
  for (let at = 0; at < 1000; at++) addStudent({ column_id: 1, period_id: 101, guest: `学员${at % FACES}` })
  await app.open(`${COLUMN}/columnTrainees`, { as: 'manager', query: { column_id: 1, pharmacy_id: 1, period_id: 101 } })

  const few = await costOfTick(app, 20)
  const many = await costOfTick(app, 1000)
  const name = `Ticking a trainee: among 1,000 (${many.toFixed(1)} ms) against 20 (${few.toFixed(1)} ms)`
  report({ name, value: many / few, unit: '×', limit: 2 })
})

test("paging through a lesson's participants", async ({ app }) => {
  test.setTimeout(300_000)
  const paging = { name: 'Participants', rowClass: 'participant', pageSize: 50, latePage: 40 }
  const model = guestVisits().get(1)
  for (let at = 0; at < (paging.latePage + PAGES_BEYOND) * paging.pageSize; at++) {
    guestVisits().insert({ ...model, lesson_id: 12, guest: `观众${at % FACES}` })
  }

  await app.open(`${COLUMN}/data`, { as: 'manager', query: { pid: 101, liveid: 12 } })
  await chooseTab(app, '参与记录')
  await reportAppendCosts(app, paging)
})
