/*
 * Compares the cost of changing the product on screen with 20 products on the shelf and with 999.
 * Each run restocks the shelf, opens the live room as the manager with the product panel open, and
 * times two kinds of change over the same nine products. First the sandbox makes the change, then
 * the manager does so in the panel.
 */
import { setProductOnScreen } from '../sandbox/rest/live/liveShelf'
import { LiveId } from '../sandbox/seed/live/liveRooms'
import { shelfEntry, shelfOf } from '../sandbox/seed/live/liveShelf'
import { MallProductId, mallProducts } from '../sandbox/seed/shop/mallProducts'
import type { App } from '../tests/support/App'
import { test } from '../tests/support/journey'
import { LiveViewer } from '../tests/support/LiveViewer'
import { fastest, meter, report } from './support/measure'

const CHANGES = 9

function stockShelf(count: number) {
  const model = mallProducts().get(MallProductId.honey)
  const products = Array.from({ length: count }, (_, at) =>
    mallProducts().insert({ ...model, name: `洋槐蜂蜜 ${at + 1} 号` }),
  )
  // This replaces the contents of the shelf in place, so the array stays the same one and nothing
  // of the former stock is left.
  shelfOf(LiveId.live).splice(0, Infinity, ...products.map(({ id }) => shelfEntry(id)))
  return products
}

/** The cost of a change that the room is told of, and of one that the manager makes in the open panel. */
async function measureChanges(app: App, count: number) {
  const products = stockShelf(count).slice(0, CHANGES)
  const viewer = await LiveViewer.open(app, 'live', { as: 'manager' })
  await viewer.tap('直播商品')
  await viewer.sees('洋槐蜂蜜 1 号')
  const { cost } = await meter(app.page)
  // The names end in 号 after the number, so a search for number 1 does not also match 10 or 11.
  const cardOf = (name: string) => viewer.frame.locator('[aria-label="抢购商品"]', { hasText: name })

  const told: number[] = []
  for (const { id, name } of products) {
    const change = () => {
      setProductOnScreen({ live_id: LiveId.live, product_id: id, on_screen: true })
      return cardOf(name).waitFor()
    }
    told.push(await cost(change))
  }

  const made: number[] = []
  for (const { name } of products) {
    const row = viewer.frame.locator('li', { hasText: name })
    const change = async () => {
      // A dispatched click skips the driver's scrolling and its checks of the element, which would
      // otherwise count towards the cost.
      await row.getByText('上屏').dispatchEvent('click')
      // The change is complete when the row offers to take the product down and the card shows its
      // name.
      await row.getByText('下屏').waitFor()
      await cardOf(name).waitFor()
    }
    made.push(await cost(change))
  }
  return { told: fastest(told), made: fastest(made) }
}

test('changing the product on screen under an open panel', async ({ app }) => {
  const few = await measureChanges(app, 20)
  const many = await measureChanges(app, 999)

  report({ name: 'Product on screen changes, 999 listed', value: many.told, unit: 'ms' })
  report({ name: 'Product on screen changes: 999 listed against 20', value: many.told / few.told, unit: '×', limit: 2 })
  report({
    name: 'Manager changes it and reloads: 999 listed against 20',
    value: many.made / few.made,
    unit: '×',
    limit: 2,
  })
})
