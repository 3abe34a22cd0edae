import { apiCatalog, type ApiName } from '@/api/catalog'
import type { ApiDefinition, ApiMethod } from '@/api/entry'
import { decodeValue } from '@/utils/url'

/** One endpoint of the server. Several catalogue names may share it. */
export interface Route {
  method: string
  segments: string[]
  names: ApiName[]
  /** Every name that leads here demands a sign-in. */
  guarded: boolean
}

export interface RouteVariant {
  /** For callers that override the method with `_method`. */
  method?: ApiMethod
  /** For callers that extend the path with `_url`, such as "/:id". */
  suffix?: string
}

const routes = new Map<string, Route>()
const isPlaceholder = (segment: string) => segment.startsWith(':')

export function routeOf(name: ApiName, { method, suffix = '' }: RouteVariant = {}): Route {
  const entry: ApiDefinition = apiCatalog[name]
  const verb = (method ?? entry.method).replace('upload', 'post').toUpperCase()
  const segments = `${entry.url.split('?')[0]}${suffix}`.split('/')
  const key = `${verb} ${segments.map((segment) => (isPlaceholder(segment) ? ':' : segment)).join('/')}`

  const route = routes.get(key) ?? { method: verb, segments, names: [], guarded: true }
  if (!route.names.includes(name)) route.names.push(name)
  // CMS requests carry no headers, so the CMS cannot check a sign-in.
  route.guarded &&= Boolean(entry.requireAuth && !entry.cms)
  routes.set(key, route)
  return route
}

Object.keys(apiCatalog).forEach((name) => routeOf(name as ApiName))

/** The route of a request; a fixed segment wins over a placeholder. */
export function matchRoute(method: string, path: string): Route | undefined {
  const asked = path.split('/')
  const fits = (route: Route) =>
    route.method === method &&
    route.segments.length === asked.length &&
    route.segments.every((segment, at) => isPlaceholder(segment) || segment === asked[at])
  const shape = (route: Route) => route.segments.map((segment) => Number(isPlaceholder(segment))).join('')

  return [...routes.values()].filter(fits).sort((a, b) => shape(a).localeCompare(shape(b)))[0]
}

/** The values in a path, under the placeholder names of the given entry. */
export function pathParams(name: ApiName, { suffix = '' }: RouteVariant, path: string) {
  const asked = path.split('/')
  const segments = `${apiCatalog[name].url.split('?')[0]}${suffix}`.split('/')
  return Object.fromEntries(
    segments.flatMap((segment, at) =>
      isPlaceholder(segment) ? [[segment.slice(1), decodeValue(asked[at] ?? '')]] : [],
    ),
  )
}
