import { parseArgs } from 'node:util'
import { chromium } from '@playwright/test'
import { splitAddress } from '@/utils/url'
import type { Account } from '../sandbox/seed/users'
import { App } from '../tests/support/App'
import { launchOptions, phone } from '../tests/support/browser'
import { watchForFaults } from '../tests/support/watch'
import { buildSandboxBundle } from './lib/bundles'
import { main } from './lib/run'
import { serveSandbox } from './lib/serve'

// npm run shot -- '/pages/order/delivery?id=1' … [--as customer] [--width 320] [--full]
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { as: { type: 'string' }, width: { type: 'string', default: '390' }, full: { type: 'boolean' } },
})

main(async () => {
  await buildSandboxBundle()
  const sandbox = await serveSandbox(0)
  const browser = await chromium.launch(launchOptions)

  for (const address of positionals) {
    const faults: string[] = []
    const context = await browser.newContext({ ...phone, viewport: { ...phone.viewport, width: Number(values.width) } })
    await watchForFaults(context, sandbox.url, faults)
    const app = new App(await context.newPage(), sandbox.url)
    const { path, query } = splitAddress(address.replace(/^\/?/, '/'))
    await app.open(path, { as: values.as as Account, query })
    await app.page.waitForTimeout(1500)

    const file = `dist/shots/${address.replace(/^\/?pages\//, '').replace(/[^\w]+/g, '-')}.png`
    await app.page.screenshot({ path: file, fullPage: values.full })
    console.log([file, ...faults].join('\n  '))
    await context.close()
  }

  await browser.close()
  await sandbox.close()
})
