import { apiCatalog, isApiName, type ApiData, type ApiName, type ApiParams } from '@/api/catalog'
import type { ApiResult } from '@/api/types/common'
import { ApiError, ignoreApiError, isRefusal } from '@/utils/failure'
import { attempt } from './attempt'
import { whenFresh } from './freshness'
import { signedOutError } from './report'
import { watchAccount } from './tokens'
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

let isUnasked = false

/** Begins a load that nobody has asked for: the requests that it sends at once tell the user of no failure. */
export function unasked<T>(load: () => T) {
  isUnasked = true
  try {
    return load()
  } finally {
    isUnasked = false
  }
}

/** `apiRequest`, except that a failure resolves with undefined. */
export function tryRequest<N extends ApiName>(name: N, ...params: Arguments<N>) {
  return apiRequest(name, ...params).catch(ignoreApiError)
}

/**
 * `apiRequest` for a step that changes a record. Its answer may be lost after the server has acted, and a colleague may
 * have been faster. So before a failure is told, `isTaken` looks at the record; a step that has been taken all the same
 * resolves without data.
 */
export async function takeStep<N extends ApiName>(
  name: N,
  params: ApiParams<N> & ApiCallOptions,
  isTaken: (failure: unknown) => Promise<boolean>,
): Promise<ApiResult<ApiData<N>>> {
  const accountHasLeft = watchAccount(apiCatalog[name])
  let tellFailure: (() => unknown) | undefined
  try {
    return (await requestByName(name, params, (tell) => (tellFailure = tell))) as ApiResult<ApiData<N>>
  } catch (error) {
    ignoreApiError(error)
    const taken = await isTaken(error).catch(ignoreApiError)
    if (accountHasLeft()) throw signedOutError()
    if (taken) return {}
    tellFailure?.()
    throw error
  }
}

/**
 * `takeStep` for what the user has written or chosen. After a refusal the record shows what somebody else has sent, be it
 * on another phone: `isTaken` may bring it onto the screen, and the refusal is told.
 */
export const takeOwnStep = <N extends ApiName>(
  name: N,
  params: ApiParams<N> & ApiCallOptions,
  isTaken: () => Promise<boolean>,
) => takeStep(name, params, async (failure) => (await isTaken()) && !isRefusal(failure))

/** For names that are known only at run time, such as those that a web view asks its host for. */
export async function requestByName(name: string, params: object = {}, tell?: Call['tell']): Promise<ApiResult> {
  if (!isApiName(name)) throw new ApiError(`API ${name} 不存在`)

  // A copy, so that a retried call sends what was asked, whatever the caller's form holds by then.
  const copy = JSON.parse(JSON.stringify(params))
  const call: Call = { name, entry: apiCatalog[name], params: isUnasked ? { ...copy, noMessage: true } : copy, tell }
  return whenFresh(call.entry, (accountHasLeft) => attempt(call, accountHasLeft))
}
