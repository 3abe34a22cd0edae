import { html } from 'hono/html'
import { withQuery } from '@/utils/url'
import { originNamed } from '../core/origins'
import { accounts, type Account } from '../seed/account/users'

export interface PageLink {
  title: string
  /** The route with a query that fits the seed data. */
  to: string
  /** Signed out when left out. */
  as?: Account
}

/** From right to left on the screen. The customer's has the origin of /sandbox/; the staff's has its own. */
const PHONES = ['customer', 'staff'] as const

type Phone = (typeof PHONES)[number]

const CUSTOMERS: (Account | undefined)[] = [undefined, 'customer', 'newcomer', 'wechatOnly']

interface Entrance {
  as?: Account
  to?: string
  os?: string
  shared?: true
  phone?: Phone
}

/** A link that signs in and opens the app in the window of a phone: by default the customer's or the staff's. */
export function appLink(origin: string, text: string, { phone, ...query }: Entrance) {
  const target = phone ?? (CUSTOMERS.includes(query.as) ? 'customer' : 'staff')
  const href = withQuery(`${target === 'customer' ? '' : originNamed(target, origin)}/sandbox/enter`, query)
  const title = query.as ? `as ${accounts[query.as].name} (${query.as})` : 'signed out'
  return html`<a href="${href}" target="${target}" title="${title}" data-place="${PHONES.indexOf(target)}">${text}</a>`
}

/** Phone-sized windows side by side: in a tab that is not in front, the app would be in the background. */
export const openInWindows = html`<script>
  addEventListener('click', (event) => {
    const link = event.target.closest('a[data-place]')
    if (!link || event.ctrlKey || event.metaKey) return
    const left = Math.max(screen.availWidth - 410 * (Number(link.dataset.place) + 1), 0)
    const phone = open(link.href, link.target, 'width=390,height=844,top=0,left=' + left)
    if (phone) event.preventDefault()
    phone?.focus()
  })
</script>`
