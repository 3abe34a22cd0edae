import { statSync } from 'node:fs'
import { phone } from '../tests/support/browser'
import { allPages } from '../tests/support/allPages'
import { expect, test } from '../tests/support/journey'
import { watchTraffic } from '../tests/support/quiet'
import { buildRelease, RELEASE_TARGETS } from '../tools/lib/bundles'
import { filesUnder } from '../tools/lib/files'
import { pushPage, watchResources } from './support/leaks'
import { fastest, report } from './support/measure'
import { serveRelease } from '../tests/support/release'

const COLD_STARTS = 5
const OPENINGS = 100
const RUNS = 3

test('the size of the release bundles', async () => {
  await buildRelease()
  for (const target of RELEASE_TARGETS) {
    const bytes = filesUnder(`dist/build/${target}`).reduce((sum, file) => sum + statSync(file).size, 0)
    report({ name: `Release bundle: ${target}`, value: bytes / 1000, unit: 'kB' })
  }
})

/** Resolves with the time of the first frame after the home page's icon grid is there. */
function untilHomeIsDrawn() {
  return new Promise<number>((resolve) => {
    const look = () =>
      requestAnimationFrame(() => (document.body?.textContent?.includes('药品分类') ? drawn() : look()))
    const drawn = () => setTimeout(() => resolve(performance.now()))
    look()
  })
}

test('a cold start on a slow phone', async ({ browser, sandbox }) => {
  await buildRelease(['h5'])
  const times: number[] = []
  for (let start = 0; start < COLD_STARTS; start++) {
    const page = await browser.newPage(phone)
    await serveRelease(page, sandbox.url)
    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    await page.goto(`${sandbox.url}/web/`, { waitUntil: 'commit' })
    times.push(await page.evaluate(untilHomeIsDrawn))
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    await page.close()
  }
  report({ name: 'Home page drawn, processor four times slower', value: fastest(times), unit: 'ms' })
})

/** Tabs are not opened on top, and these others lead away by themselves or wait for an answer. */
const NOT_STACKED =
  /^\/pages\/(index\/(index|jumper|gotoLoading)|(message|mine|webView|live\/files\/course)\/index|message\/voiceCall)$/

const CUSTOMERS: unknown[] = [undefined, 'customer', 'newcomer', 'wechatOnly']

for (const as of ['customer', 'manager'] as const) {
  test(`opening pages as the ${as} leaves nothing behind`, async ({ app, page }) => {
    test.slow()
    const isOwn = (account?: string) => (as === 'customer' ? account === as : !CUSTOMERS.includes(account))
    const pages = allPages.filter(({ path, sample }) => isOwn(sample().as) && !NOT_STACKED.test(path))
    const count = await watchResources(page)
    const quiet = watchTraffic(page)
    const storage = Object.assign({}, ...pages.map(({ sample }) => sample().storage))
    await app.open('/pages/index/index', { as, storage })

    async function openAndLeave(visits: typeof pages) {
      for (const { path, sample } of visits) {
        await pushPage(page, path, sample().query)
        await quiet()
        expect(app.route.path, 'a page that leaves by itself belongs in NOT_STACKED').toBe(path)
        await app.back()
        await expect.poll(() => app.route.path, `back from ${path}`).toBe('/pages/index/index')
      }
    }

    // The first rounds load each page's code and let the engine compile it, which is no leak. All counts follow the
    // same pages, as the framework holds on to the latest of some kinds.
    await openAndLeave([...pages, ...pages])
    const visits = Array.from({ length: OPENINGS }, () => pages)
      .flat()
      .slice(-OPENINGS)
    const counts = [await count()]
    for (let run = 0; run < RUNS; run++) {
      await openAndLeave(visits)
      counts.push(await count())
    }

    // The engine's caches pin some closed pages for a while, which raises one count or another. A leak raises them all,
    // so that no two are alike.
    const growth = (kind: keyof (typeof counts)[number]) =>
      Math.min(
        ...counts.flatMap((later, run) => counts.slice(0, run).map((earlier) => Math.abs(later[kind] - earlier[kind]))),
      )

    const name = `Per ${OPENINGS} openings of the ${as}'s ${pages.length} pages`
    report({ name: `${name}: heap growth`, value: growth('heap'), unit: 'MB', limit: 3 })
    report({ name: `${name}: timers left`, value: growth('timers'), unit: '', limit: 0 })
    report({ name: `${name}: listeners left`, value: growth('listeners'), unit: '', limit: 0 })
  })
}
