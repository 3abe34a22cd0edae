import type { ApiResult } from '@/api/types/common'
import { isOk, type HttpAnswer } from '@/platform/http'
import { ApiError } from '@/utils/failure'
import { asText, isRecord } from '@/utils/loose'

const ALSO_SUCCESS = 50001
const TASK_RUNNING = 400099
const GATEWAY_FAILURES = [502, 503, 504]

export interface Answer {
  status: number
  /** Undefined when the body is empty or no JSON record, such as a gateway's error page. */
  body?: ApiResult
  /** The body's code, whether it came as a number or as digits. */
  code: number
  msg: string
}

export function readAnswer({ status, body }: HttpAnswer): Answer {
  if (!isRecord(body)) return { status, code: NaN, msg: '' }
  return { status, body, code: Number(body.code), msg: asText(body.msg) }
}

export const isSuccess = ({ status, code }: Answer) => isOk(status) || code === ALSO_SUCCESS

/** An earlier task of the same kind is still open; the caller reads the body and decides. */
export const isTaskRunning = ({ status, code }: Answer) => status === 400 && code === TASK_RUNNING

export const toApiError = ({ status, body, msg }: Answer) =>
  new ApiError(msg, {
    technical: `HTTP ${status}`,
    code: body?.code,
    msg: msg || undefined,
    unanswered: GATEWAY_FAILURES.includes(status),
  })
