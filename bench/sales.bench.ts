/*
 * Measures a tick in the list of members that one member of staff hands over to another, with
 * 2,000 of them on the page. The first nine rows are clicked in turn, each once.
 */
import { accounts } from '../sandbox/seed/account/users'
import { PharmacyId } from '../sandbox/seed/pharmacy/pharmacies'
import { members } from '../sandbox/seed/sales/members'
import { serviceAccount } from '../sandbox/seed/sales/team'
import { colleagues } from '../sandbox/seed/trainees/colleagues'
import { expect, test } from '../tests/support/journey'
import { fastest, meter, reportTick } from './support/measure'

test('ticking one of the members to hand over', async ({ app, page }) => {
  const [resign, receiver] = [accounts.service, accounts.assistant].map(({ id }) =>
    serviceAccount(colleagues().get(id)),
  )

  // The seeded members go first, so that the page shows exactly the 2,000 inserted here and the
  // count below can be exact.
  members().rows = []
  for (let at = 0; at < 2000; at++) {
    members().insert({
      name: `会员${at}`,
      pharmacy_id: PharmacyId.live,
      service_id: accounts.service.id,
      register_date: '',
    })
  }
  await app.open('/pages/salesManage/resign/connectCustomer', { as: 'manager', query: { resign, receiver } })
  const rows = page.locator('.tick-row')
  await expect(rows).toHaveCount(2000)

  const { cost } = await meter(page)
  const costs: number[] = []
  for (let at = 0; at < 9; at++) {
    const row = await rows.nth(at).elementHandle()
    costs.push(await cost(() => row?.evaluate((element: HTMLElement) => element.click())))
  }
  // This proves that the clicks did tick their rows, as a click without effect would also look
  // cheap.
  await expect(rows.nth(8)).toBeChecked()
  reportTick('2,000 members to hand over', fastest(costs))
})
