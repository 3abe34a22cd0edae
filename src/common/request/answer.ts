import type { ApiResult } from '@/api/types/common'
import { isOk, type HttpAnswer } from '@/platform/http'
import { ApiError } from '@/utils/failure'
import { asRecord, asText, isPresent } from '@/utils/loose'

const ALSO_SUCCESS = 50001
const TASK_RUNNING = 400099
const GATEWAY_FAILURES = [502, 503, 504]

export interface Answer {
  status: number
  /** As it came, so it may also be a bare list. Undefined when empty. */
  body?: ApiResult
  /** The body's code, whether it came as a number or as digits. */
  code: number
  msg: string
}

export function readAnswer({ status, body }: HttpAnswer): Answer {
  const { code, msg } = asRecord(body)
  const isEmpty = !isPresent(body) || body === ''
  return { status, body: isEmpty ? undefined : (body as ApiResult), code: Number(code), msg: asText(msg) }
}

/** A gateway or a public Wi-Fi may answer with a web page of its own, and that with status 200. */
const isWebPage = (body: unknown) => asText(body).trimStart().startsWith('<')

export const isSuccess = ({ status, body, code }: Answer) => (isOk(status) && !isWebPage(body)) || code === ALSO_SUCCESS

/** An earlier task of the same kind is still open; the caller reads the body and decides. */
export const isTaskRunning = ({ status, code }: Answer) => status === 400 && code === TASK_RUNNING

export const toApiError = ({ status, body, msg }: Answer) =>
  new ApiError(msg, {
    technical: `HTTP ${status}`,
    code: body?.code,
    msg: msg || undefined,
    // A refusal with a good status is a web page, so the server itself has not answered.
    unanswered: isOk(status) || GATEWAY_FAILURES.includes(status),
  })
