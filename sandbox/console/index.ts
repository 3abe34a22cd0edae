/*
 * Serves the start page of the sandbox, with roads to follow through the app, links for each
 * account and system, and the controls. The page is drawn anew for each request, and the request's
 * origin is handed down to the links, because staff open the app on an origin of their own.
 * Importing './enter' registers the route to which the links lead.
 */
import { html } from 'hono/html'
import { AREAS } from '../core/controls'
import { plainPage } from '../core/html'
import { recordDeviceCall } from '../core/traffic'
import { web } from '../core/web'
import { accounts, DEMO_PASSWORD, type Account } from '../seed/account/users'
import { controlsOf, runControls } from './controlForms'
import './enter'
import { appLink, openInWindows } from './links'
import { pagesWithoutOpener } from './pagesWithoutOpener'
import { phoneForms } from './phoneForms'
import { roads } from './roads'

// With a single part after /sandbox/, this path is not matched by the controls' route, which needs
// an area and a name.
web.post('/sandbox/device-calls', async (context) => {
  recordDeviceCall(await context.req.json())
  return context.body(null, 204)
})

/**
 * The separator precedes every link but the first, as in "a · b · c". The result stays an array
 * because `html` would escape the markup of links joined into a plain string.
 */
const dotted = (links: unknown[]) => links.map((link, at) => html`${at > 0 ? ' · ' : ''}${link}`)

/**
 * Without `as` the row is for a visitor who is signed out: the defaults fill the cells, and the
 * links carry no account. The table asks for that row with the `undefined` after the accounts'
 * names.
 */
function accountRow(origin: string, as?: Account) {
  const { name = 'signed out', phone = '', about = '' } = as ? accounts[as] : {}
  return html`<tr>
    <th>${name}</th>
    <td>${as} ${phone}</td>
    <td>${about}</td>
    <td>${dotted(['android', 'ios', 'harmony'].map((os) => appLink(origin, os, { as, os })))}</td>
  </tr>`
}

/**
 * `runControls` must stay behind the forms: its script notes their inputs as soon as the browser
 * reaches it, and would not find a form further down.
 */
const page = (origin: string) =>
  html`<p>
      Each link signs in and opens the app in a phone-sized window, one for the customer and one for staff. A dark sheet
      stands in for WeChat or the system: answer it with 成功, and confirm whatever else the app asks.
    </p>
    <p>
      Two things look like bugs and are not. A single medicine cannot be bought from its own page, where every pharmacy
      shows 库存不足; packages and the purchase list can. And some pages have no opener in the app: they are linked
      below.
    </p>
    <p>
      Under Controls, “Start a live” (Live) starts an ended live again, and “Put everything back to the seed data”
      (Accounts and the app) lets you take a road once more.
    </p>
    ${Object.entries(roads(origin)).map(
      ([name, steps]) =>
        html`<section aria-label="${name}">
          <h3>${name}</h3>
          <ol>
            ${steps.map((step) => html`<li>${step}</li>`)}
          </ol>
        </section>`,
    )}
    <details>
      <summary>Every account, as Android, iOS or HarmonyOS</summary>
      <p>On the app's own sign-in page, staff use the password ${DEMO_PASSWORD}.</p>
      <table>
        ${[...(Object.keys(accounts) as Account[]), undefined].map((as) => accountRow(origin, as))}
      </table>
    </details>

    <h2>Pages that no screen opens</h2>
    <p>On a phone, only a link, a scene code or a notification leads to these.</p>
    <section>
      ${Object.entries(pagesWithoutOpener).map(
        ([area, links]) =>
          html`<p>
            <b>${area}</b>: ${dotted(links.map(({ title, ...entrance }) => appLink(origin, title, entrance)))}
          </p>`,
      )}
    </section>

    <h2>Controls</h2>
    <p>What the outside world does on its own.</p>
    ${phoneForms} ${(Object.keys(AREAS) as (keyof typeof AREAS)[]).map(controlsOf)} ${openInWindows} ${runControls}`

// The origin is the scheme, host and port by which the browser reached the sandbox, without path
// or query.
web.get('/sandbox/', (context) => context.html(plainPage('栖禾健康 sandbox', page(new URL(context.req.url).origin))))
