/*
 * Sends odd and malformed texts into the app by links, clipboard, notifications and scene codes,
 * and checks that it always comes to rest on a page from its route table. For each text one app
 * goes through the roads in turn, and settle lets it finish after each before the route is read.
 * Requests are recorded along the way, so that a text which bends the address of a request is
 * noticed at the end.
 */
import { readFileSync } from 'node:fs'
import { answerNext } from '../../sandbox/core/faults'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'

const START = '/pages/staticResources/index/index'
const SCENE_ENDPOINT = '/api/v1/mp/manager/qrcode/wxa/mapping/'
const ROUTE_TABLE = readFileSync('src/pages.json', 'utf8')

const HOSTILE = {
  empty: '',
  huge: 'S.!?%'.repeat(40_000),
  'malformed escapes': 'pages/staticResources/index/index?a=%E0%A4%A&%=\ud83d&__proto__=x',
  'a parent folder': '..',
  'another endpoint': '../../../../user/family_member?x=#',
  'a script address': 'javascript:alert(1)',
  'another site': '//evil.invalid/pages/index/index',
  'the funnel itself': 'pages/index/gotoLoading',
  'the jumper itself': 'pages/index/jumper?scene=1',
}

/**
 * The answer is good for many requests, because a value that points back to the jumper can make
 * the app ask for it again and again.
 */
const asSceneValue = (data: string) => answerNext({ name: 'QrCodeGet', data, times: 100 })

/** Every way by which a stranger's text reaches the app. */
const ROADS: Record<string, (app: App, text: string) => Promise<unknown>> = {
  'a path link': (app, text) => app.openLink(`cjapp://a/${text}`),
  'a code link': (app, text) => app.openLink(`cjapp://a/c/${text}`),
  'a web link': (app, text) => app.openLink(`https://app.qihe.invalid/${text}?call_code=${text}`),
  'a share code': (app, text) => app.comeBackWithClipboard(`！!${text}!`),
  'a deeplink': (app, text) => app.tapNotification({ deeplink: `S.page=${text};S.${text}=${text};end` }),
  'push extras': (app, text) => app.tapNotification({ extras: { targetPage: text, query: text } }),
  'a push payload': (app, text) => app.tapNotification(text),
  'the value of a code link': (app, text) => (asSceneValue(text), app.openLink('cjapp://a/c/1')),
  'the value of a jumper code': (app, text) => (
    asSceneValue(text),
    app.openLink('cjapp://a/pages/index/jumper?scene=1')
  ),
}

/** Lets the app's time run, agreeing to whatever it asks, until no spinner is left. */
async function settle(app: App) {
  const agree = app.page.locator('uni-modal .uni-modal__btn_primary').filter({ visible: true })
  let quietRounds = 0
  const round = async () => {
    await app.page.clock.runFor(1000)
    if (await agree.count()) await agree.dispatchEvent('click')
    const spinning = await app.page.locator('.jumper .loading-overlay, .goto-loading').count()
    // One round with a spinner sets the count back to 0. The poll ends at 4 quiet rounds in a row,
    // which is 4 seconds of the app's time but far less of real time.
    return (quietRounds = spinning ? 0 : quietRounds + 1)
  }
  await expect.poll(round, { intervals: [30] }).toBeGreaterThan(3)
}

for (const [name, text] of Object.entries(HOSTILE)) {
  test(`hostile input from outside: ${name}`, async ({ app }) => {
    const codesAsked: string[] = []
    app.page.on('request', (request) => {
      const { pathname, search } = new URL(request.url())
      // The fixed part of the address is cut off, so a proper request leaves just its code, such
      // as 1. If a text has led to another endpoint, a slash or a question mark remains and the
      // last check lists it.
      if (/qrcode|family_member/.test(pathname)) codesAsked.push(pathname.replace(SCENE_ENDPOINT, '') + search)
    })
    // A native dialog can only mean that a text was run as a script, so it makes the test fail.
    app.page.on('dialog', () => Promise.reject(new Error('a script ran')))

    await app.page.clock.install()
    await app.open(START, { as: 'customer', storage: { app_push_enabled: true } })
    await app.leave()
    await app.page.clock.runFor(1000)

    for (const [road, deliver] of Object.entries(ROADS)) {
      await test.step(road, async () => {
        await deliver(app, text)
        await settle(app)
        // With the quotes around it, the path must be a whole entry of the table and not merely
        // the beginning of one.
        expect(ROUTE_TABLE).toContain(`"${app.route.path.slice(1)}"`)
        // Clears the clipboard, so that a share code left there is not read again on the next
        // road.
        await app.comeBackWithClipboard('')
      })
    }
    expect(codesAsked.filter((code) => !/^[^/?]+$/.test(code))).toEqual([])
  })
}
