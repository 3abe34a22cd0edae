import { html, raw } from 'hono/html'
import { asText } from '@/utils/loose'
import { plainPage } from '../core/html'
import { lastDeviceCall } from '../core/traffic'
import { web } from '../core/web'
import { accounts, signIn, userOf, type Account } from '../seed/account/users'
import { pharmacies } from '../seed/pharmacy/pharmacies'

/** The local storage of a phone on which the account has signed in. */
export function sessionStorageOf(account: Account) {
  const user = userOf(account)
  const record = signIn(user)
  const pharmacy = pharmacies().find(Object.keys(user.rolesByPharmacy)[0])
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

/** The link with which the app is woken when its user taps the card or link that was last shared. */
function linkOfLastShare() {
  const shared = lastDeviceCall('wechat.shareMiniProgram', 'wechat.shareWebPage', 'shareSheet.shareText')
  const link = asText(shared?.link)
  // A card names a page of the mini program, and so does a short link after its "#". The app has the same pages.
  const page = asText(shared?.path) || link.split('#')[1]
  if (page) return `cjapp://a/${page.replace(/^\//, '')}`
  // The app market's page hands on the link that it carries.
  return new URLSearchParams(link.split('?')[1]).get('android_schema') ?? link
}

/**
 * Opens the app at `to`, or with `shared` on what was last shared. It is signed in as the account `as` (else signed
 * out) and poses as the system `os`.
 */
web.get('/sandbox/enter', (context) => {
  const { as = '', to = '/', os = 'android', storage = '{}', shared } = context.req.query()
  const wakeLink = shared ? linkOfLastShare() : ''
  if (shared && !wakeLink) {
    return context.html(
      plainPage('Nothing has been shared', html`<p>Share a link or a card first, and answer "成功".</p>`),
    )
  }

  const values = { ...(Object.hasOwn(accounts, as) && sessionStorageOf(as as Account)), ...JSON.parse(storage) }
  const data = raw(JSON.stringify({ values, to, os, wakeLink }).replaceAll('<', '\\u003c'))
  return context.html(
    html`<link rel="icon" href="data:," />
      <script>
        const { values, to, os, wakeLink } = ${data}
        localStorage.clear()
        for (const [key, data] of Object.entries(values)) {
          localStorage.setItem(key, typeof data === 'string' ? data : JSON.stringify({ type: typeof data, data }))
        }
        sessionStorage.setItem('sandbox-os', os)
        sessionStorage.setItem('sandbox-wake-link', wakeLink)
        location.replace('/#' + to)
      </script>`,
  )
})
