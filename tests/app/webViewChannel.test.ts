/*
 * Loads a static page with a stub host object injected before its scripts run, taps its first back
 * button and waits until `lectureBack` arrives, once for each global name.
 */
import { expect, test } from '../support/journey'

declare global {
  interface Window {
    posted: string[]
    __bridgeListening(): void
  }
}

// HarmonyOS offers one of these two.
for (const channel of ['__uniapp_x_postMessage', '__uniapp_x_']) {
  test(`a web-view page reaches its host through ${channel}`, async ({ page, sandbox }) => {
    await page.addInitScript((name) => {
      window.posted = []
      function receive({ data }: { data: { type: string } }) {
        window.posted.push(data.type)
        window.__bridgeListening()
      }
      // Under `__uniapp_x_` the page has to call `postMessage` with JSON text; under the other
      // name it calls the global itself with an object.
      const asJson = { postMessage: (json: string) => receive(JSON.parse(json)) }
      Object.assign(window, { [name]: name === '__uniapp_x_' ? asJson : receive })
    }, channel)

    await page.goto(`${sandbox.url}/static/lecture-hall-feed/index.html`)
    await page.getByRole('button', { name: '返回' }).first().click()
    await expect.poll(() => page.evaluate(() => window.posted)).toContain('lectureBack')
  })
}
