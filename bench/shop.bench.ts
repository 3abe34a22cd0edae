/*
 * Holds two checks of the shop: how much script and style a visitor's home page loads from the
 * release, and how fast a product with 4,096 combinations answers a choice. The first serves the
 * built bundle and weighs the files that were fetched, while the second adds a product to the
 * sandbox and clicks through its options.
 */
import { gzipSync } from 'node:zlib'
import { mallProductOf, mallProducts } from '../sandbox/seed/shop/mallProducts'
import { expect, test } from '../tests/support/journey'
import { buildRelease } from '../tools/lib/bundles'
import { fastest, meter, report } from './support/measure'
import { heavyModulesIn, serveRelease } from '../tests/support/release'

test("a visitor's home page", async ({ browser, sandbox }) => {
  await buildRelease(['h5'])
  const page = await browser.newPage()
  const loaded = await serveRelease(page, sandbox.url)
  await page.goto(`${sandbox.url}/web/`)
  await expect(page.getByText('血压正常了')).toBeVisible()
  // Files requested after the text appears count too, so the page is closed only once the network
  // is quiet.
  await page.waitForLoadState('networkidle')
  await page.close()

  const files = [...loaded.values()]
  const gzipped = files.reduce((sum, file) => sum + gzipSync(file).length, 0)
  const heavy = heavyModulesIn(loaded.keys())
  report({ name: 'Home page: gzipped JS and CSS', value: gzipped / 1000, unit: 'kB', limit: 200 })
  report({ name: 'Home page: IM, RTC or player code', value: heavy.length, unit: 'modules', limit: 0 })
})

test('choosing among 4,096 combinations', async ({ app, page }) => {
  const groups = ['A', 'B', 'C', 'D']
  // Three bits of the index choose one of eight values for each group, the first group taking the
  // lowest. Index 10 gives A2, B1, C0 and D0, and the last index, 4,095, gives a 7 in every group.
  const valuesOf = (index: number) => groups.map((group, at) => `${group}${(index >> (3 * at)) & 7}`)
  const product = mallProductOf({
    id: 900,
    name: '组合装',
    introduction: '任选搭配',
    category_name: '营养食品',
    groups,
    look: ['Gift', 20],
    combinations: Array.from({ length: 8 ** 4 }, (_, index) => [valuesOf(index), 1000 + index, 5, 100]),
  })
  mallProducts().rows.push(product)
  await app.open('/pages/index/civilianProductDetail/index', { query: { id: product.id } })
  const { cost } = await meter(page)

  // The last values are the dearest to find, and the last group's choice draws all four rows.
  const costs: number[] = []
  // The first three clicks settle the groups A to C, so costs.slice(3) holds the five choices in
  // group D.
  for (const name of ['A7', 'B7', 'C7', 'D7', 'D6', 'D5', 'D4', 'D3']) {
    const option = await page.getByRole('radio', { name }).elementHandle()
    costs.push(await cost(() => option?.dispatchEvent('click')))
  }
  await app.sees('已选：A7 / B7 / C7 / D3')
  report({
    name: 'Spec choice among 4,096 combinations: in the last group',
    value: fastest(costs.slice(3)),
    unit: 'ms',
    limit: 50,
  })
  // The first choice, whose code the engine has yet to compile. It comes only once, so other work can push it up.
  report({ name: 'Spec choice among 4,096 combinations: slowest', value: Math.max(...costs), unit: 'ms', limit: 50 })
})
