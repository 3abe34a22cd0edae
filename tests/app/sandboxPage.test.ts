/*
 * Checks the sandbox's own page against the app. The registered controls are run one by one with
 * the values their forms start with, and the addresses listed as having no opener are compared
 * with the known pages.
 */
import { splitAddress } from '@/utils/url'
import { pagesWithoutOpener } from '../../sandbox/console/pagesWithoutOpener'
import { controls } from '../../sandbox/core/controls'
import { resetState } from '../../sandbox/core/state'
import { desktop } from '../support/AgentDesk'
import { expect, test } from '../support/journey'
import { pageSamples } from '../support/pageSamples'

test.use(desktop)

test('every control runs on the fresh seed as its form starts', async ({ app }) => {
  const { page } = app
  await page.goto(`${app.origin}/sandbox/`)
  await expect(page.locator('form:visible')).toHaveCount(0)
  for (const group of await page.locator('summary').all()) await group.click()
  // Run is pressed in form after form below, so none may lack a button.
  await expect(page.locator('form:not(:has(button))')).toHaveCount(0)

  for (const name of controls.keys()) {
    // The reset comes before the redraw, so that the form is filled from the fresh seed and not
    // from what the previous control did.
    resetState()
    await page.evaluate('redraw()')
    const form = page.getByRole('form', { name, exact: true })
    await form.getByRole('button', { name: 'Run' }).click()
    await expect(form.getByRole('status'), name).toHaveText(/^Done/)
  }
})

test('the pages that no screen opens are pages of the app', () => {
  const paths = Object.values(pagesWithoutOpener).flatMap((links) => links.map(({ to }) => splitAddress(to).path))
  // pageSamples has keys without the leading slash. Comparing with an empty list makes a failure
  // name the unknown paths.
  expect(paths.filter((path) => !pageSamples[path.slice(1)])).toEqual([])
})
