/*
 * Weighs what each console page loads beyond the home page when it opens in a frame of a fresh
 * browser page. The web release is built first, then the home page's files are collected as the
 * baseline, and each route's files are compared with them by path.
 */
import { gzipSync } from 'node:zlib'
import { expect, test } from '../tests/support/journey'
import { pageSamples } from '../tests/support/pageSamples'
import { frameRelease, heavyModulesIn, serveRelease } from '../tests/support/release'
import { buildRelease } from '../tools/lib/bundles'
import { report } from './support/measure'

const CONSOLE_PAGES = [
  'pages/prescription/writer',
  'pages/mine/subPackages/healthFormReview/index',
  'pages/mine/subPackages/doctorRecordReview/index',
  'pages/mine/subPackages/healthConsultation/index',
]

test('the console pages, each opened cold in a frame', async ({ browser, sandbox }) => {
  await buildRelease(['h5'])

  async function filesOf(route: string, shown: string, query = {}) {
    const page = await browser.newPage()
    const loaded = await serveRelease(page, sandbox.url)
    await frameRelease(page, `/web#/${route}`, query)
    await expect(page.frameLocator('iframe').getByText(shown).first()).toBeVisible()
    await page.waitForLoadState('networkidle')
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    await page.close()
    return loaded
  }

  const home = await filesOf('', '药品分类')
  for (const route of CONSOLE_PAGES) {
    const files = [...(await filesOf(route, '已选：', pageSamples[route]?.query))]
    // A file that the home page has loaded too counts as 0: of files of 30, 20 and 10 kB gzipped,
    // with the first one shared, 30 kB remain.
    const gzipped = files.reduce((sum, [path, file]) => sum + (home.has(path) ? 0 : gzipSync(file).length), 0)
    // Unlike the size, this also counts modules in files shared with the home page.
    const heavy = heavyModulesIn(files.map(([path]) => path))
    // 'pages/mine/subPackages/healthFormReview/index' is reported as 'healthFormReview', and
    // 'pages/prescription/writer' as 'prescription/writer'.
    const name = route.replace(/^pages\/(mine\/subPackages\/)?|\/index$/g, '')
    report({ name: `${name}: gzipped JS and CSS beyond the home page`, value: gzipped / 1000, unit: 'kB', limit: 60 })
    report({ name: `${name}: IM, RTC or player code`, value: heavy.length, unit: 'modules', limit: 0 })
  }
})
