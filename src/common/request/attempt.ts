import type { ApiResult, AuthTokens } from '@/api/types/common'
import { emit } from '@/platform/events'
import { toast } from '@/platform/feedback'
import { isTimeout, sendHttp, type HttpRequest } from '@/platform/http'
import { storage } from '@/platform/storage'
import { withLoading } from '@/platform/withLoading'
import { sleep } from '@/utils/async'
import { ApiError } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { isRecord } from '@/utils/loose'
import { isSuccess, isTaskRunning, readAnswer, toApiError, type Answer } from './answer'
import { prepareRequest } from './prepare'
import { refuseSignedOut, reportFailure, signedOutError } from './report'
import { saveAuthTokens } from './tokens'
import type { Call } from './types'
import { upload } from './upload'

const MAX_RETRIES = 3
const log = createLogger('request')

/** Sends a call and settles it by its answer. */
export async function attempt(call: Call, accountHasLeft: () => boolean, retries = 0): Promise<ApiResult> {
  const { entry, params } = call
  const request = admit(call, accountHasLeft)
  const bearer = storage.get('Authorization')
  if (request.method === 'upload') return upload(request)

  const outcome = await exchange(call, request)
  // Drop answers to an account that has signed out meanwhile. They could sign it in again, overwrite the next account's
  // data or sign that account out.
  if (accountHasLeft()) throw signedOutError()

  const unsaid = params.noMessageFor ?? []
  function tell(failure: number | 'dropped', show: () => unknown) {
    if (params.noMessage || unsaid.includes(failure) || (failure !== 'dropped' && unsaid.includes('refused'))) return
    if (call.tell) call.tell(show)
    else show()
  }

  // Whoever leaves all of it unsaid asks in the background, and repeats the question in their own time.
  const isSilent = params.noMessage || unsaid.includes('refused')
  const mayRetry = entry.reload && !isSilent && retries < MAX_RETRIES
  async function retry() {
    await sleep(1000 * (retries + 1))
    return attempt(call, accountHasLeft, retries + 1)
  }

  if (outcome instanceof ApiError) {
    // Whoever leaves a dropped connection unsaid asks in the background, where a cover would only lock the user in.
    if (isTimeout(outcome) && mayRetry) return unsaid.includes('dropped') ? retry() : withLoading(retry, '重试中...')
    tell('dropped', () => toast(isTimeout(outcome) ? '接口超时' : '网络连接失败，请检查网络'))
    throw outcome
  }

  if (isSuccess(outcome)) return accept(call, outcome)
  if (isTaskRunning(outcome)) {
    if (!params.noMessage) log.error(outcome.msg || '已存在进行中的任务')
    return outcome.body ?? {}
  }
  if (outcome.status > 500 && mayRetry) return retry()
  if (params.noMessage) throw toApiError(outcome)
  // The user may have signed in while the call was under way. Its refusal must not end the new session.
  if (outcome.status === 401 && storage.get('Authorization') !== bearer) throw signedOutError()
  throw reportFailure(outcome, tell)
}

/** The request as it goes out. A refused call gets no answer, so here its loading state ends. */
function admit(call: Call, accountHasLeft: () => boolean) {
  try {
    // A retried call must not go out in the name of the next account.
    if (accountHasLeft()) throw signedOutError()
    if (call.entry.requireAuth && !storage.get('Authorization')) throw refuseSignedOut()
    return prepareRequest(call)
  } catch (refusal) {
    emit('comLoading', false)
    throw refusal
  }
}

/** One round trip with the loading state around it; gives the answer, or the reason why none came. */
async function exchange({ entry }: Call, request: HttpRequest) {
  if (entry.loading) emit('comLoading', true)
  const outcome = await sendHttp(request).then(readAnswer, (error: ApiError) => error)
  // The delay lets the caller draw its rows first, so that the empty state does not flash.
  if (entry.loading) setTimeout(() => emit('comLoading', false), outcome instanceof ApiError ? 150 : 20)
  return outcome
}

function accept({ name }: Call, { body }: Answer): ApiResult {
  if (!body) return { code: 200 }
  // `getSessionToken` answers with a `token` for the RTC service, which must not be stored as our bearer.
  if (name !== 'getSessionToken' && isRecord(body.data)) void saveAuthTokens(body.data as AuthTokens)
  return body
}
