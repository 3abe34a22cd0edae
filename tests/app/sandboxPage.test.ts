import { splitAddress } from '@/utils/url'
import { pagesWithoutOpener } from '../../sandbox/console/pagesWithoutOpener'
import { controls } from '../../sandbox/core/controls'
import { resetState } from '../../sandbox/core/state'
import { issueCoupon, issueRedPacket, startLottery } from '../../sandbox/rest/live/liveActivityControls'
import { unpaid } from '../../sandbox/rest/pharmacy/redPacketAccounts'
import { mallAfterSales } from '../../sandbox/seed/orders/mallOrders'
import { medicineAfterSales } from '../../sandbox/seed/orders/medicineOrders'
import { desktop } from '../support/AgentDesk'
import { expect, test } from '../support/journey'
import { pageSamples } from '../support/pageSamples'

test.use(desktop)

/** The controls that have nothing to act on in the seed, each with what gives it something. */
const FIRST: Record<string, () => unknown> = {
  'orders/review-after-sale': () => (medicineAfterSales().get(2).status = 'pending'),
  'orders/refund-after-sale': () => (medicineAfterSales().get(2).status = 'returned'),
  'orders/approve-mall-after-sale': () => (mallAfterSales().get(1).status = 'pending_review'),
  'live/draw-red-packet': () => issueRedPacket({}),
  'live/finish-red-packet': () => issueRedPacket({}),
  'live/end-live-coupon': () => issueCoupon({}),
  'live/end-lottery': () => startLottery({}),
  'pharmacy/pay-recharge': () => unpaid().insert({ amount: 100, book() {} }),
}

test('every control runs on the fresh seed as its form starts, or says what it waits for', async ({ app }) => {
  const { page } = app
  await page.goto(`${app.origin}/sandbox/`)
  await expect(page.locator('form:visible')).toHaveCount(0)
  for (const group of await page.locator('summary').all()) await group.click()
  await expect(page.locator('form:not(:has(button))')).toHaveCount(Object.keys(FIRST).length)

  for (const name of controls.keys()) {
    resetState()
    FIRST[name]?.()
    await page.evaluate('redraw()')
    const form = page.getByRole('form', { name, exact: true })
    await form.getByRole('button', { name: 'Run' }).click()
    await expect(form.getByRole('status'), name).toHaveText(/^Done/)
  }
})

test('the pages that no screen opens are pages of the app', () => {
  const paths = Object.values(pagesWithoutOpener).flatMap((links) => links.map(({ to }) => splitAddress(to).path))
  expect(paths.filter((path) => !pageSamples[path.slice(1)])).toEqual([])
})
