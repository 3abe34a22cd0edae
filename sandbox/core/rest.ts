/*
 * Answers the app's API requests with handlers that `on` files under their routes. `serveRest`
 * matches the request, merges its params, records it, lets a pending fault answer first, then
 * checks the sign-in and runs the handler, wrapping the result in `code`, `msg` and `data`. A
 * thrown `Refusal` becomes a failure answer, while a path without a route goes to the next
 * middleware unless it starts with /api/.
 */
import type { Context, Next } from 'hono'
import type { ApiData, ApiName, ApiParams } from '@/api/catalog'
import { asRecord, parseJson, type LooseRecord } from '@/utils/loose'
import { userOfToken, type User } from '../seed/account/users'
import { Refusal, refuse, Reply } from './answers'
import { takeFault } from './faults'
import { matchRoute, pathParams, routeOf, type Route, type RouteVariant } from './routes'
import { recordRequest } from './traffic'

/** Numbers and flags arrive as texts when they travel in a path or a query. */
type Received<Params> = {
  /**
   * A `number` becomes `number | string` and a `string` stays as it is, so handlers must convert
   * before they calculate.
   */
  [K in keyof Params]: Params[K] | (Extract<Params[K], number | boolean> extends never ? never : string)
}

export interface RestRequest<Params> {
  params: Received<Params>
  /** Every value of a key that the query repeats, as in "?ids=1&ids=2". */
  all(key: string): string[]
  headers: Record<string, string>
  /** The signed-in account; reading it without one answers 401. */
  readonly user: User
  /** The signed-in account, if any. */
  viewer?: User
  pharmacyId: string
  origin: string
}

/**
 * `void` is allowed only where `Data` is `unknown` or `any`; a handler of an entry with typed data
 * must return something.
 */
type Outcome<Data> = Data | Reply<Data> | null | (unknown extends Data ? void : never)
type Handler<N extends ApiName> = (
  request: RestRequest<ApiParams<N>>,
) => Outcome<ApiData<N>> | Promise<Outcome<ApiData<N>>>

/**
 * Looked up by object identity, which works because `routeOf` and `matchRoute` hand out the same
 * `Route` objects.
 */
const handlers = new Map<Route, { name: ApiName; variant: RouteVariant; handle: (request: never) => unknown }>()

/** Serves a catalogue entry, and with it every other name of the same endpoint. The result becomes `data`, unless it is a `Response`. */
export function on<N extends ApiName>(name: N, handle: Handler<N>, variant: RouteVariant = {}) {
  const route = routeOf(name, variant)
  const taken = handlers.get(route)
  if (taken) throw new Error(`${name} is the same endpoint as ${taken.name}, which has a handler: extend that one`)
  handlers.set(route, { name, variant, handle })
}

export async function serveRest(context: Context, next: Next) {
  const { method, url } = context.req
  const { pathname, origin } = new URL(url)
  const route = matchRoute(method, pathname)
  if (!route) return pathname.startsWith('/api/') ? answer(404, { code: 404, msg: '数据不存在' }) : next()

  const handler = handlers.get(route)
  const headers = context.req.header()
  // Later spreads win: for "/:id", a request to /3?id=1 gives `id` as '3'.
  const params: LooseRecord = {
    ...context.req.query(),
    ...(await readBody(context)),
    ...(handler && pathParams(handler.name, handler.variant, pathname)),
  }
  // Recorded before a fault or a missing handler can answer, so those requests are remembered too.
  recordRequest({ names: route.names, method, url, params, headers })

  // A fault that merely waits resolves to nothing, and the request then goes on to its handler.
  const fault = await takeFault(route.names)
  if (fault) return fault
  if (!handler) return answer(501, { code: 501, msg: `No sandbox handler for ${route.names.join(' or ')}` })

  const viewer = userOfToken(headers.authorization?.replace('Bearer ', ''))
  const request: RestRequest<LooseRecord> = {
    params,
    all: (key) => context.req.queries(key) ?? [],
    headers,
    viewer,
    // Spreading the request would run this getter too, and so refuse a visitor who is not signed
    // in.
    get user() {
      return viewer ?? refuseStranger()
    },
    pharmacyId: headers.pharmacyid ?? '',
    origin,
  }

  try {
    if (route.guarded && !viewer) refuseStranger()
    const outcome = await handler.handle(request as never)
    if (outcome instanceof Response) return outcome
    const reply = outcome instanceof Reply ? outcome : new Reply({ data: outcome ?? null })
    // The body comes last, so a `Reply` can replace `code` and `msg`.
    return answer(reply.status, { code: 200, msg: 'success', ...reply.body })
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return answer(error.status, { code: error.code, msg: error.message })
  }
}

const refuseStranger = () => refuse('请先登录', { status: 401 })

const answer = (status: number, body: object) => Response.json(body, { status })

async function readBody({ req }: Context): Promise<LooseRecord> {
  if (req.header('content-type')?.includes('multipart/form-data')) return req.parseBody()
  return asRecord(parseJson(await req.text()))
}
