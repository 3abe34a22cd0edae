import { answerNext } from '../sandbox/core/faults'
import { expect, test } from '../tests/support/journey'
import { fastest, meter, reportTick } from './support/measure'

/** Runs in the page, so that the driver's own search for elements is not counted. */
const tickRow = (index: number) => document.querySelectorAll<HTMLElement>('.tick-row')[index]?.click()

test('ticking a recipient', async ({ app }) => {
  const data = Array.from({ length: 2000 }, (_, at) => ({
    id: at + 1,
    nickname: `学员${at + 1}`,
    wechat_user_id: at,
  }))
  answerNext({ name: 'getStudentList', data })
  await app.open('/pages/live/files/groupSendHelper/index', { as: 'service' })
  await expect(app.page.locator('.tick-row')).toHaveCount(data.length, { timeout: 60_000 })
  const { cost, heapMb } = await meter(app.page)
  // The garbage of drawing the list would otherwise be collected during the first ticks.
  await app.quiet()
  await heapMb()

  const costs: number[] = []
  for (let index = 0; index < 11; index++) costs.push(await cost(() => app.page.evaluate(tickRow, index)))
  await app.sees('选中(11)')
  reportTick('2,000 recipients of a mass message', fastest(costs))
})
