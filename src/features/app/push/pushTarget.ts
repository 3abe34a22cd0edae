import { HOME_PATH } from '@/platform/navigation'
import { asRecord, asText, firstText, parseJson, type LooseRecord } from '@/utils/loose'
import { withLeadingSlash, withQuery } from '@/utils/url'

/** Bounds the parsing of hostile input. The push service allows only half of this for a whole notification. */
const LONGEST_DEEPLINK = 8000

// Matches "S.key=value". A key may not hold ";", or an "i." inside the package name would swallow the first pair.
const TYPED_PAIR = /[SiI]\.([^=;]+)=([^;]*)/g

function readDeeplink(deeplink: string) {
  const [pairs = ''] = deeplink.slice(0, LONGEST_DEEPLINK).split(';end')
  const entries = [...pairs.matchAll(TYPED_PAIR)].map(([, key = '', value = '']) => [key, value.trim()] as const)
  const { page = '', ...query } = Object.fromEntries(entries)
  const path = withLeadingSlash(page)
  return path === '/' ? undefined : withQuery(path, query)
}

function readExtras(given: unknown) {
  const extras = asRecord(parseJson(given) ?? given)
  const path = withLeadingSlash(firstText(extras.targetPage, extras.target_page, HOME_PATH))
  const query = firstText(extras.query, extras.queryParams, extras.query_params)
  return query ? `${path}?${query}` : path
}

/** The page that a notification names, with its query. */
export function readPushTarget({ deeplink, notificationExtras, extras }: LooseRecord): string {
  let address = readDeeplink(asText(deeplink)) ?? readExtras(notificationExtras || extras)
  while (address.endsWith('?')) address = address.slice(0, -1)
  return address
}
