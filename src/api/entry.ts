export type ApiMethod = 'get' | 'post' | 'put' | 'delete' | 'patch' | 'upload'

export interface ApiDefinition {
  method: ApiMethod
  /** Relative to the base; `:name` is filled from the call's parameter of that name. */
  url: string
  /** Refused without a sign-in. */
  requireAuth?: true
  /** The sign-in is used when there is one. */
  isAuth?: true
  /** `comLoading` is emitted around the request. */
  loading?: true
  /** Goes to the CMS base, without headers. */
  cms?: true
  /** Retried on a time-out and on a status above 500. */
  reload?: true
  /** The parameters are also appended as a query. */
  queryMode?: true
}

export interface ApiEntry<Params = unknown, Data = unknown> extends ApiDefinition {
  /** Never set: it only carries the types to the app and the sandbox. */
  readonly types?: { params: Params; data: Data }
}

/** Declares a server call. An entry without type arguments cannot be called: its first caller supplies them. */
export const entry = <Params = never, Data = unknown>(definition: ApiDefinition): ApiEntry<Params, Data> => definition

/** Declares a call that needs a sign-in, by a route such as "get /api/v1/mp/manager/share/:id". */
export function signed<Params = never, Data = unknown>(
  route: `${ApiMethod} /${string}`,
  options?: Omit<ApiDefinition, 'method' | 'url' | 'requireAuth'>,
): ApiEntry<Params, Data> {
  const [method, url] = route.split(' ') as [ApiMethod, string]
  return { method, url, requireAuth: true, ...options }
}
