import { parseEnvId, type EnvId } from '@/common/environments'
import { settings } from '@/common/settings'
import { HOME_PATH } from '@/platform/navigation'
import { decodeValue, splitAddress, withLeadingSlash } from '@/utils/url'

/** What an incoming link asks for. Two links with the same `signature` ask for the same. */
export type WakeTarget = { signature: string } & (
  { kind: 'call_code'; callCode: string; envSysteam?: EnvId } | { kind: 'path'; path: string }
)

const CODE_LINK = /(ml|cj)app:\/\/a\/c\//
const UP_TO_LAST_CODE_PREFIX = /^[\s\S]*(ml|cj)app:\/\/a\/c\//i
const SCHEME_LINK = /(ml|cj)app:\/\//
const PATH_PREFIX = /^(ml|cj)app:\/\/a/i
/** Scheme and host, then the path and the query. Phones have no address parser. */
const ABSOLUTE_ADDRESS = /^[a-z][a-z\d+.-]*:\/\/[^\s/?#]+(?=[/?#]|$)([^?#]*)(\?[^#]*)?/i

function makeCallCodeTarget(code: string, env?: string): WakeTarget | undefined {
  const callCode = decodeValue(code).trim()
  if (!callCode) return undefined
  const envSysteam = parseEnvId(env)
  return { kind: 'call_code', callCode, envSysteam, signature: `call_code:${callCode}:${envSysteam ?? ''}` }
}

/** WeChat and Alipay hand the user back through addresses of their own, which lead to no page. */
const PAGE_PATH = /^\/(pages\/|\?|$)/

function makePathTarget(text: string): WakeTarget | undefined {
  const path = withLeadingSlash(text.trim())
  return text.trim() && PAGE_PATH.test(path) ? { kind: 'path', path, signature: `path:${path}` } : undefined
}

const namesWebDomain = (text: string) => settings.webDomain !== '' && text.includes(settings.webDomain)

function afterWebDomain(link: string) {
  const rest = link.replace(/^(https?:\/\/)?(www\.)?/i, '')
  return rest.toLowerCase().startsWith(settings.webDomain.toLowerCase()) ? rest.slice(settings.webDomain.length) : link
}

/** Reads a web link: a scene code in `call_code`, else its own path and query as a page. */
export function parseWakeUrl(text: string): WakeTarget | undefined {
  const link = text.trim()
  const address = ABSOLUTE_ADDRESS.exec(link)
  if (!address) return namesWebDomain(link) ? makePathTarget(afterWebDomain(link) || HOME_PATH) : undefined

  const [, path, search = ''] = address
  const { call_code, env_systeam } = splitAddress(search.replace(/\+/g, ' ')).query
  return call_code ? makeCallCodeTarget(call_code, env_systeam) : makePathTarget((path || '/') + search)
}

/** Reads the text that the system handed over when something opened the app. */
export function parseLaunchArguments(text: string): WakeTarget | undefined {
  if (CODE_LINK.test(text)) {
    const { path: code, query } = splitAddress(text.replace(UP_TO_LAST_CODE_PREFIX, ''))
    return makeCallCodeTarget(code, query.env_systeam)
  }
  if (SCHEME_LINK.test(text)) return makePathTarget(text.replace(PATH_PREFIX, ''))
  return namesWebDomain(text) || /^https?:\/\//.test(text) ? parseWakeUrl(text) : undefined
}
