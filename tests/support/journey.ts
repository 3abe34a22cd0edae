import { test as base, expect, type BrowserContext } from '@playwright/test'
import { resetState } from '../../sandbox/core/state'
import { startSandbox, type Sandbox } from '../../sandbox/server'
import { SANDBOX_BUNDLE } from '../../tools/lib/bundles'
import { App } from './App'
import { phone } from './browser'
import { watchForFaults } from './watch'

interface Fixtures {
  faults: string[]
  app: App
  /** Another phone, for journeys of several people. */
  newApp: () => Promise<App>
}

/** Each worker runs its own sandbox in its own process, so a journey can import controls and state and use them. */
export const test = base.extend<Fixtures, { sandbox: Sandbox }>({
  sandbox: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads a fixture's needs from this pattern.
    async ({}, use) => {
      const sandbox = await startSandbox({ bundle: SANDBOX_BUNDLE })
      await use(sandbox)
      await sandbox.close()
    },
    { scope: 'worker' },
  ],

  faults: [
    async ({ sandbox: _ }, use) => {
      const faults: string[] = []
      resetState()
      await use(faults)
      expect(faults).toEqual([])
    },
    { auto: true },
  ],

  app: async ({ page, sandbox, faults }, use) => {
    await watchForFaults(page.context(), sandbox.url, faults)
    await use(new App(page, sandbox.url))
  },

  newApp: async ({ browser, sandbox, faults }, use) => {
    const contexts: BrowserContext[] = []
    await use(async () => {
      const context = await browser.newContext(phone)
      contexts.push(context)
      await watchForFaults(context, sandbox.url, faults)
      return new App(await context.newPage(), sandbox.url)
    })
    await Promise.all(contexts.map((context) => context.close()))
  },
})

export { expect }
