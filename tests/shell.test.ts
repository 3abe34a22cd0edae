import { expect, test } from './support/journey'

test('a link cannot write attributes into a page', async ({ app }) => {
  await app.open('/pages/salesManage/index', { query: { onclick: 'alert(1)', class: 'injected' } })
  await expect(app.page.locator('uni-page-body > *').first()).toBeVisible()
  await expect(app.page.locator('[onclick], .injected')).toHaveCount(0)
})

test('the sandbox lists its accounts and runs its controls', async ({ app }) => {
  await app.page.goto(`${app.origin}/sandbox/`)
  await app.sees('李秀英')
  const reset = app.page.locator('form[action$=reset]')
  await reset.getByRole('button').click()
  await expect(reset.locator('output')).toContainText('result')
})
