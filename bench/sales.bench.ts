import { accounts } from '../sandbox/seed/account/users'
import { PharmacyId } from '../sandbox/seed/pharmacy/pharmacies'
import { members } from '../sandbox/seed/sales/members'
import { serviceAccount } from '../sandbox/seed/sales/team'
import { colleagues } from '../sandbox/seed/trainees/colleagues'
import { expect, test } from '../tests/support/journey'
import { median, meter, report } from './support/measure'

test('ticking one of the members to hand over', async ({ app, page }) => {
  const [resign, receiver] = [accounts.service, accounts.assistant].map(({ id }) =>
    serviceAccount(colleagues().get(id)),
  )

  async function tickAmong(count: number) {
    members().rows = []
    for (let at = 0; at < count; at++) {
      members().insert({
        name: `会员${at}`,
        pharmacy_id: PharmacyId.live,
        service_id: accounts.service.id,
        register_date: '',
      })
    }
    await app.open('/pages/salesManage/resign/connectCustomer', { as: 'manager', query: { resign, receiver } })
    const rows = page.locator('.tick-row')
    await expect(rows).toHaveCount(count)

    const { cost } = await meter(page)
    const costs: number[] = []
    for (let at = 0; at < 9; at++) {
      const row = await rows.nth(at).elementHandle()
      costs.push(await cost(() => row?.evaluate((element: HTMLElement) => element.click())))
    }
    await expect(rows.nth(8)).toBeChecked()
    return median(costs)
  }

  const few = await tickAmong(20)
  const many = await tickAmong(2000)
  const name = `Hand-over: a tick among 2,000 members (${many.toFixed(1)} ms) against 20 (${few.toFixed(1)} ms)`
  report({ name, value: many / few, unit: '×', limit: 2 })
})
