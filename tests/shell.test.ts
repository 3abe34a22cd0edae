/*
 * Checks what surrounds the single pages: how links are turned into pages, the sandbox's control
 * page, and the end of replaced pages.
 */
import { expect, test } from './support/journey'

test('a link cannot write attributes into a page', async ({ app }) => {
  await app.open('/pages/salesManage/index', { query: { onclick: 'alert(1)', class: 'injected' } })
  // Waits for the content first, because an empty page would also contain no injected attribute.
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

test('a page that was returned to ends when it is replaced', async ({ app }) => {
  await app.open('/pages/mine/subPackages/message/list', { as: 'customer' })
  // The handle keeps the page's instance within reach after its elements are gone, so
  // `isUnmounted` can still be read at the end.
  const page = await app.page
    .locator('uni-page-body > *')
    .first()
    .evaluateHandle((root) => Reflect.get(root, '__vueParentComponent').$pageInstance)
  await app.text(/发货/).click()
  await app.sees('商品总数')
  await app.back()
  await app.sees('未读消息')

  await app.page.locator('.uni-page-head-btn').first().click()
  await app.isAt('/pages/index/index')
  await expect.poll(() => page.evaluate(({ isUnmounted }) => isUnmounted)).toBe(true)
})
