/*
 * Takes phone-sized screenshots of the app's pages as served by the sandbox. The bundle is built
 * first, then one server and one browser serve the whole run, while each page gets its own
 * context. Each picture's path is printed, with any faults noted for that page below it.
 */
import { parseArgs } from 'node:util'
import { chromium } from '@playwright/test'
import { splitAddress } from '@/utils/url'
import type { Account } from '../sandbox/seed/account/users'
import { resetState } from '../sandbox/core/state'
import { App } from '../tests/support/App'
import { launchOptions, phone } from '../tests/support/browser'
import { allPages } from '../tests/support/allPages'
import { watchForFaults } from '../tests/support/watch'
import { buildSandboxBundle } from './lib/bundles'
import { main } from './lib/run'
import { serveSandbox } from './lib/serve'

// npm run shot -- '/pages/order/delivery?id=1' … [--as customer] [--width 320] [--full]
// Without an address it takes every page, opened as in the sweep.
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { as: { type: 'string' }, width: { type: 'string', default: '390' }, full: { type: 'boolean' } },
})

const ANIMATIONS_MS = 1000

const asked = positionals.map((address) => {
  const { path, query } = splitAddress(address.replace(/^\/?/, '/'))
  return { name: address, path, sample: () => ({ as: values.as as Account, query }) }
})
const shots = asked.length > 0 ? asked : allPages.map((page) => ({ ...page, name: page.path }))

main(async () => {
  await buildSandboxBundle()
  // Port 0 lets the system pick a free port, so this can run beside a sandbox that already holds
  // the usual one.
  const sandbox = await serveSandbox(0)
  const browser = await chromium.launch(launchOptions)
  const viewport = { ...phone.viewport, width: Number(values.width) }

  for (const { name, path, sample } of shots) {
    // The server runs in this process, so the reset keeps one page's changes out of the next
    // picture.
    resetState()
    const faults: string[] = []
    const context = await browser.newContext({ ...phone, viewport })
    await watchForFaults(context, sandbox.url, faults)
    const app = new App(await context.newPage(), sandbox.url)
    await app.open(path, sample())
    await app.quiet()
    await app.page.waitForTimeout(ANIMATIONS_MS)

    // At width 390, `/pages/order/delivery?id=1` loses `/pages/`, and each run of other characters
    // becomes a hyphen: `dist/shots/390/order-delivery-id-1.png`.
    const file = `dist/shots/${viewport.width}/${name.replace(/^\/?pages\//, '').replace(/\W+/g, '-')}.png`
    await app.page.screenshot({ path: file, fullPage: values.full })
    console.log([file, ...faults].join('\n  '))
    await context.close()
  }

  await browser.close()
  await sandbox.close()
})
