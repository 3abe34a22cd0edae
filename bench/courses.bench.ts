/*
 * Measures two long lists of a course: ticking one of 1,000 trainees for a lesson, and appending
 * pages to a lesson's participants. Both fill the sandbox before the page opens, and both reuse a
 * small set of names to keep the number of distinct avatars low.
 */
import { guestVisits } from '../sandbox/seed/courses/audience'
import { addStudent } from '../sandbox/seed/trainees/students'
import { chooseTab } from '../tests/support/courses'
import { expect, test } from '../tests/support/journey'
import { fastest, meter, reportTick } from './support/measure'
import { PAGES_BEYOND, reportAppendCosts } from './support/paging'

const COLUMN = '/pages/live/files/column'

/** The sandbox draws an SVG avatar for each name, and Chromium slows with every distinct SVG; real ones are bitmaps. */
const FACES = 20

test('ticking a trainee for a shared lesson', async ({ app }) => {
  test.setTimeout(300_000)
  const loaded = 1000
  for (let at = 0; at < loaded; at++) addStudent({ column_id: 1, period_id: 101, guest: `学员${at % FACES}` })
  await app.open(`${COLUMN}/columnTrainees`, { as: 'manager', query: { column_id: 1, pharmacy_id: 1, period_id: 101 } })

  const rows = app.page.locator('.tick-row')
  // Each poll scrolls to the end before it counts, so the polling itself is what brings in the
  // next rows.
  await expect
    .poll(() => app.scrollToEnd().then(() => rows.count()), { intervals: [250], timeout: 240_000 })
    .toBeGreaterThanOrEqual(loaded)

  const { cost } = await meter(app.page)
  const costs: number[] = []
  // These are the last nine of the 1,000 rows, at 991 to 999, where the list is at its longest.
  for (let at = loaded - 9; at < loaded; at++) {
    // The element is looked up before the timing starts, so the search among the rows is not part
    // of the cost.
    const row = await rows.nth(at).elementHandle()
    costs.push(await cost(async () => row?.evaluate((element: HTMLElement) => element.click())))
  }
  reportTick('1,000 trainees for a lesson', fastest(costs))
})

test("paging through a lesson's participants", async ({ app }) => {
  test.setTimeout(300_000)
  const paging = { name: 'Participants', rowClass: 'participant', pageSize: 50, latePage: 40 }
  const model = guestVisits().get(1)
  // With 50 to a page, forty pages take 2,000 participants, and PAGES_BEYOND adds 50 for each
  // further page.
  for (let at = 0; at < (paging.latePage + PAGES_BEYOND) * paging.pageSize; at++) {
    guestVisits().insert({ ...model, lesson_id: 12, guest: `观众${at % FACES}` })
  }

  await app.open(`${COLUMN}/data`, { as: 'manager', query: { pid: 101, liveid: 12 } })
  await chooseTab(app, '参与记录')
  await reportAppendCosts(app, paging)
})
