import { onScopeDispose } from 'vue'
import { fetchDomain } from '@/features/sharing/share/appLinks'
import { device } from '@/platform/device'
import { asRecord, firstText } from '@/utils/loose'
import { webOriginOf, withQuery, type Query } from '@/utils/url'

/** The address of a page of the server's authorization domain, by its hash route; "" when there is no such domain. */
export async function fetchAuthPage(route: string, query: Query) {
  const domain = await fetchDomain('auth_domain')
  return domain && `${withQuery(`${domain}/userinfo`, query)}#${route}`
}

/** Listens for the `key` that such a page posts, from one web view only. Give that web view `viewId` and `onMessage`. */
export function useAuthPageKeys(viewId: string, address: () => string | undefined, onKey: (key: string) => unknown) {
  function receive(data: unknown) {
    const [message] = [data].flat()
    const key = firstText(asRecord(message).key)
    if (key) onKey(key)
  }

  const port = device.webView.connect(viewId, receive, () => webOriginOf(address() ?? ''))
  onScopeDispose(port.close)
  return { viewId, onMessage: ({ detail }: { detail: { data?: unknown } }) => receive(detail.data) }
}
