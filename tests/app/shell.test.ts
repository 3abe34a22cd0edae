/*
 * Checks behaviour that belongs to the app's frame more than to one page: refreshing, empty lists,
 * the complaint badge, error dialogs and the page stack. holdNext keeps an answer back until the
 * function it returns is called, which gives a test time to look at the state in between. In the
 * same way, touch moves a finger and returns the function that lifts it.
 */
import { failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { accounts } from '../../sandbox/seed/account/users'
import { expect, test } from '../support/journey'
import { touch } from '../support/touch'

const ORDERS = '/pages/mine/myOrders/index'

test('a list is pulled down to load again, and keeps its rows meanwhile', async ({ app, page }) => {
  await app.open(ORDERS, { as: 'customer' })
  const firstOrder = page.getByRole('link', { name: /^订单 / }).first()
  const indicator = page.locator('.scroll-list .uni-scroll-view-refresher')
  await firstOrder.waitFor()

  const release = holdNext({ name: 'getOrder' })
  const lift = await touch(firstOrder, 0, 200)
  await lift()
  // The first load and the refresh both ask for page 1: pulling down starts the list over and does
  // not fetch the next page.
  await expect.poll(() => requestsTo('getOrder').map(({ params }) => Number(params.page))).toEqual([1, 1])
  await expect(indicator).toBeVisible()
  // The answer is still held back here, so the rows on show are the old ones.
  await expect(firstOrder).toBeVisible()
  release()
  await expect(indicator).toBeHidden()
  await app.isAt(ORDERS)
})

test('an empty list says so even when its request announces no loading', async ({ app, page }) => {
  await app.open(ORDERS, { as: 'newcomer' })
  await app.sees('近期没有全部订单')

  // Held before the tab is tapped; otherwise the answer could arrive before the progress bar is
  // seen.
  const release = holdNext({ name: 'getAfterSaleOrder' })
  await page.getByRole('tab', { name: '售后' }).click()
  await expect(page.getByRole('progressbar', { name: '加载中' })).toBeVisible()
  release()
  await app.sees('近期没有售后订单')
})

test('the complaint badge slides along its strip, and opens the form on a tap only', async ({ app }) => {
  await app.open('/pages/index/index', { as: 'customer', storage: { live_sharer_id: '5' } })
  const badge = app.button('投诉')
  const left = async () => Math.round((await badge.boundingBox())?.x ?? NaN)
  const start = await left()

  // The second drag begins where the first ended. Its 250 px would lead to start - 350, but the
  // badge is expected to stop at 20.
  for (const [dx, end] of [
    [-100, start - 100],
    [-250, 20],
  ] as const) {
    const lift = await touch(badge, dx)
    await lift()
    await expect.poll(left).toBe(end)
  }
  // The badge is still there to be tapped after two drags, so neither of them opened the form.
  await badge.tap()
  await app.isAt('/pages/live/files/complain/index', { sharer_id: '5' })
})

test('an error that advises customer service leads into the chat with it', async ({ app }) => {
  // The advice to contact customer service is part of the server's message, and the button has to
  // follow from it.
  failNext({ name: 'QrCodeGet', status: 400, msg: '已停用，请联系客服' })
  await app.open('/pages/index/jumper', { as: 'customer', query: { scene: 1 } })
  await expect(app.button('联系客服')).toBeEnabled()
  await app.tap('联系客服')
  await app.isAt('/pages/message/conversation', { name: accounts.service.name })
  expect(await app.stored('wukong_chat_target')).toMatchObject({ channelId: app.route.query.channelId })
  await app.sees('这节课正好讲这个')
})

test('a link cannot write attributes into a page', async ({ app }) => {
  // Vue puts props that a component does not declare on its root element as attributes, so a query
  // handed to a page could end up there.
  await app.open('/pages/salesManage/index', { query: { onclick: 'alert(1)', class: 'injected' } })
  // Waits for the page's content, because an empty page would pass the next check without proving
  // anything.
  await expect(app.page.locator('uni-page-body > *').first()).toBeVisible()
  await expect(app.page.locator('[onclick], .injected')).toHaveCount(0)
})

test('a page that was returned to ends when it is replaced', async ({ app }) => {
  await app.open('/pages/mine/subPackages/message/list', { as: 'customer' })
  // The component instance is taken while its page is in front, so that it can still be asked
  // after its elements are gone.
  const page = await app.page
    .getByRole('tab', { name: '未读消息' })
    .evaluateHandle((root) => Reflect.get(root, '__vueParentComponent').$pageInstance)
  await app.text(/发货/).click()
  await app.sees('商品总数')
  await app.back()
  await app.sees('未读消息')

  await app.page.locator('.uni-page-head-btn').first().click()
  await app.isAt('/pages/index/index')
  // Vue sets isUnmounted when a component is taken down. Leaving the screen is not enough, since a
  // page that is merely hidden would live on.
  await expect.poll(() => page.evaluate(({ isUnmounted }) => isUnmounted)).toBe(true)
})

test('two failures at once are both read, one after the other', async ({ app }) => {
  const reasons = ['药房正在盘点，请稍后再来查看', '优惠券正在更新，请稍后再来查看']
  // Without a name, each fault hits whichever request comes next.
  for (const msg of reasons) failNext({ status: 400, msg })
  await app.open('/pages/index/index', { as: 'customer' })

  // Either answer may arrive first.
  const first = await app.text(/请稍后再来查看$/).innerText()
  // The dialog on show is answered first, and the other reason must then appear in its turn.
  for (const reason of [first, ...reasons.filter((other) => other !== first)]) await app.answerModal(reason)
})
