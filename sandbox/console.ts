/*
 * Serves an index of accounts, pages and controls, and the entrance that its links lead to. The
 * entrance writes a signed-in session into the browser's storage and then moves on to the app. The
 * forms of the index post to a route that looks a control up by name in the shared `controls` and
 * runs it. The index reads `controls` on each request, so it lists what has been registered by
 * then.
 */
import { html, raw } from 'hono/html'
import { asRecord } from '@/utils/loose'
import { control, controls } from './core/controls'
import { plainPage } from './core/html'
import { resetState } from './core/state'
import { recordDeviceCall } from './core/traffic'
import { web } from './core/web'
import { pagesWithoutOpener, type PageLink } from './pagesWithoutOpener'
import { phoneForms } from './phoneForms'
import { pharmacies } from './seed/pharmacy/pharmacies'
import { accounts, DEMO_PASSWORD, signIn, userOf, type Account } from './seed/account/users'

control('reset', 'Put everything back to the seed data', {}, resetState)

/** The local storage of a phone on which the account has signed in. */
export function sessionStorageOf(account: Account) {
  const user = userOf(account)
  const record = signIn(user)
  // The first key decides where the user works. Keys that are whole numbers are listed in
  // ascending order, so roles in 3 and 1 give pharmacy 1. If none is found, the three pharmacy
  // entries below are left out.
  const pharmacy = pharmacies().find(Object.keys(user.rolesByPharmacy)[0])
  // `expires_at` is added to the present time, so it counts as a span in milliseconds: 7,200,000
  // makes the session end in two hours.
  return {
    token: record.token,
    Authorization: record.token,
    AuthorizationExpiry: String(Date.now() + record.expires_at),
    userinfo: record,
    wukong_im_uid: record.im_uid,
    wukong_im_token: record.im_token,
    jpush_asked_after_login: true,
    ...(pharmacy && { service_login: '1', drugStore: pharmacy, drugStoreId: pharmacy.id }),
  }
}

/** Opens the app at `to`, signed in as the account `as` (else signed out), posing as the system `os`. */
web.get('/sandbox/enter', (context) => {
  const { as = '', to = '/', os = 'android', storage = '{}' } = context.req.query()
  // `Object.hasOwn` keeps inherited names such as 'toString' from passing for accounts; for an
  // unknown or empty `as` the spread adds nothing. `storage` is a JSON object whose entries come
  // last, so {"token":"x"} replaces the token of the sign-in.
  const values = { ...(Object.hasOwn(accounts, as) && sessionStorageOf(as as Account)), ...JSON.parse(storage) }
  // A value that contains a closing script tag would end the script early, so "<" is written as an
  // escape that JavaScript reads back as "<". `raw` keeps the quotes of the JSON from being
  // escaped as HTML.
  const data = raw(JSON.stringify({ values, to, os }).replaceAll('<', '\\u003c'))
  // Strings are stored as they are, and other values with their type: true becomes
  // {"type":"boolean","data":true}. Clearing first removes what an earlier account left, and the
  // redirect comes last so that the app starts with everything in place.
  return context.html(
    html`<link rel="icon" href="data:," />
      <script>
        const { values, to, os } = ${data}
        localStorage.clear()
        for (const [key, data] of Object.entries(values)) {
          localStorage.setItem(key, typeof data === 'string' ? data : JSON.stringify({ type: typeof data, data }))
        }
        sessionStorage.setItem('sandbox-os', os)
        location.replace('/#' + to)
      </script>`,
  )
})

// The pattern `/sandbox/:name` matches this path too. Being registered first, this route answers
// before a control is looked up.
web.post('/sandbox/device-calls', async (context) => {
  recordDeviceCall(await context.req.json())
  return context.body(null, 204)
})

// An unknown name is passed on to later routes, and a body that is not JSON counts as an empty
// object.
web.post('/sandbox/:name', async (context, next) => {
  const found = controls.get(context.req.param('name'))
  if (!found) return next()
  const result = await found.run(asRecord(await context.req.json().catch(() => ({}))) as never)
  // JSON has no form for a function or undefined, so both are sent as null. Results such as 0 and
  // '' are kept, since `??` replaces only null and undefined.
  return context.json({ result: typeof result === 'function' ? null : (result ?? null) })
})

const entrances = (account: string) =>
  ['android', 'ios', 'harmony'].map(
    (os) => html`<a href="/sandbox/enter?as=${account}&os=${os}" target="_blank">${os}</a> `,
  )

/**
 * `to` may carry a query of its own. Unencoded, the "&id=2" of "/a?x=1&id=2" would be taken for a
 * parameter of the entrance.
 */
const pageLink = ({ title, to, as = '' }: Omit<PageLink, 'as'> & { as?: string }) =>
  html`<a href="/sandbox/enter?as=${as}&to=${encodeURIComponent(to)}" target="_blank">${title}</a> `

// The script finds the fields by the names `input` and `output`, so markup and script must change
// together. Without `preventDefault` the browser would leave the page instead of showing the
// answer in the form.
web.get('/sandbox/', (context) =>
  context.html(
    plainPage(
      '栖禾健康 sandbox',
      html`<h2>Accounts</h2>
        <p>Staff sign in with the password ${DEMO_PASSWORD}. For two accounts at once, use a private window.</p>
        <table>
          ${Object.entries(accounts).map(
            ([account, { name, phone, about }]) =>
              html`<tr>
                <th>${account}</th>
                <td>${name} ${phone}</td>
                <td>${about}</td>
                <td>${entrances(account)}</td>
              </tr>`,
          )}
          <tr>
            <th colspan="3">signed out</th>
            <td>${entrances('')}</td>
          </tr>
        </table>
        <h2>Doctors and agents</h2>
        <p>
          They work in the <a href="/web-chat/console" target="_blank">web chat's console</a>. Every chat that the app
          opens waits there, beside five seeded ones.
        </p>
        <h2>Pages that no screen opens</h2>
        ${Object.entries(pagesWithoutOpener).map(([area, links]) => html`<p><b>${area}</b>: ${links.map(pageLink)}</p>`)}
        ${phoneForms}
        <h2>Controls</h2>
        ${[...controls].map(
          ([name, { description, example }]) =>
            html`<form action="/sandbox/${name}">
              <p><b>${name}</b>: ${description}</p>
              <textarea name="input" aria-label="${name}">${JSON.stringify(example)}</textarea>
              <button>Run</button> <output name="output"></output>
            </form>`,
        )}
        <script>
          addEventListener('submit', async (event) => {
            event.preventDefault()
            const { action, elements } = event.target
            const answer = await fetch(action, { method: 'POST', body: elements.input.value })
            elements.output.value = await answer.text()
          })
        </script>`,
    ),
  ),
)
