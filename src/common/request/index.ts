import { apiCatalog, isApiName, type ApiData, type ApiName, type ApiParams } from '@/api/catalog'
import type { ApiResult } from '@/api/types/common'
import { ApiError, ignoreApiError } from '@/utils/failure'
import { attempt } from './attempt'
import { whenFresh } from './freshness'
import type { ApiCallOptions, Call } from './types'

export { connectSession } from './hooks'
export type { ApiCallOptions } from './types'

/** The parameters may be left out when the entry needs none. */
type Arguments<N extends ApiName> =
  object extends ApiParams<N> ? [params?: ApiParams<N> & ApiCallOptions] : [params: ApiParams<N> & ApiCallOptions]

/**
 * The only road to the REST server. It tells the user of every failure, unless the call names silence by `noMessage` or
 * `noMessageFor`, and then rejects with an `ApiError`.
 */
export function apiRequest<N extends ApiName>(name: N, ...[params]: Arguments<N>) {
  return requestByName(name, params) as Promise<ApiResult<ApiData<N>>>
}

/** `apiRequest`, except that a failure resolves with undefined. */
export function tryRequest<N extends ApiName>(name: N, ...params: Arguments<N>) {
  return apiRequest(name, ...params).catch(ignoreApiError)
}

/** For names that are known only at run time, such as those that a web view asks its host for. */
export async function requestByName(name: string, params: object = {}): Promise<ApiResult> {
  if (!isApiName(name)) throw new ApiError(`API ${name} 不存在`)

  // A copy, so that a queued or retried call sends what was asked, whatever the caller's form holds by then.
  const call: Call = { name, entry: apiCatalog[name], params: JSON.parse(JSON.stringify(params)) }
  return whenFresh(call.entry, (accountHasLeft) => attempt(call, accountHasLeft))
}
