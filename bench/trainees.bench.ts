import { answerNext } from '../sandbox/core/faults'
import type { App } from '../tests/support/App'
import { expect, test } from '../tests/support/journey'
import { median, meter, report } from './support/measure'

/** Runs in the page, so that the driver's own search for elements is not counted. */
const tickRow = (index: number) => document.querySelectorAll<HTMLElement>('.tick-row')[index]?.click()

async function costOfTick(app: App, loaded: number) {
  const data = Array.from({ length: loaded }, (_, at) => ({
    id: at + 1,
    nickname: `学员${at + 1}`,
    wechat_user_id: at,
  }))
  answerNext({ name: 'getStudentList', data })
  await app.open('/pages/live/files/groupSendHelper/index', { as: 'service' })
  await expect(app.page.locator('.tick-row')).toHaveCount(loaded, { timeout: 60_000 })
  const { cost, heapMb } = await meter(app.page)
  // The garbage of drawing the list would otherwise be collected during the first ticks.
  await app.quiet()
  await heapMb()

  const costs: number[] = []
  for (let index = 0; index < 11; index++) costs.push(await cost(() => app.page.evaluate(tickRow, index)))
  await app.sees('选中(11)')
  return median(costs)
}

test('ticking a recipient', async ({ app }) => {
  const few = await costOfTick(app, 20)
  const many = await costOfTick(app, 2000)
  const name = `Ticking a recipient: among 2,000 (${many.toFixed(1)} ms) against 20 (${few.toFixed(1)} ms)`
  report({ name, value: many / few, unit: '×', limit: 2 })
})
