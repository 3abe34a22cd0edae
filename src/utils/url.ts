export type Query = Record<string, unknown>

/** Percent-encodes one value; half of a cut emoji, on which the built-in encoder throws, becomes U+FFFD. */
export function encodeValue(value: string): string {
  const whole = value.replace(/[\ud800-\udbff][\udc00-\udfff]|[\ud800-\udfff]/g, (unit) => (unit[1] ? unit : '\ufffd'))
  return encodeURIComponent(whole)
}

/** Decodes one value; a malformed escape leaves it as it is. */
export function decodeValue(value: string): string {
  try {
    return decodeURIComponent(value)
  } catch {
    return value
  }
}

/** Encoded pairs joined by "&". Records, lists and null are written as JSON; undefined values are left out. */
export function toQueryString(query: Query): string {
  return Object.entries(query)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => [key, typeof value === 'object' ? JSON.stringify(value) : String(value)])
    .map((pair) => pair.map(encodeValue).join('='))
    .join('&')
}

/** The query with which the server takes several records at once: "?ids=1&ids=2". */
export const idsQuery = (ids: readonly (number | string)[], key = 'ids') =>
  `?${ids.map((id) => toQueryString({ [key]: id })).join('&')}`

export function withQuery(address: string, query: Query): string {
  const pairs = toQueryString(query)
  if (!pairs) return address
  return `${address}${address.includes('?') ? '&' : '?'}${pairs}`
}

/** Splits an address into its path and its pairs, each at its first "=". */
export function splitAddress(address: string, { decode = true } = {}) {
  const [path, search] = splitOnce(address, '?')
  const read = decode ? decodeValue : String
  const pairs = search.split('&').filter(Boolean)
  const query: Record<string, string> = Object.fromEntries(pairs.map((pair) => splitOnce(pair, '=').map(read)))
  return { path, query }
}

/** The scheme and host of an HTTP or HTTPS address; "" for any other. */
export const webOriginOf = (address: string) => /^https?:\/\/[^/?#]*/i.exec(address)?.[0].toLowerCase() ?? ''

export const withLeadingSlash = (path: string) => (path.startsWith('/') ? path : `/${path}`)

function splitOnce(text: string, separator: string): [string, string] {
  const at = text.indexOf(separator)
  return at < 0 ? [text, ''] : [text.slice(0, at), text.slice(at + 1)]
}
