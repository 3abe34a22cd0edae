import { asRecord, asText, firstText } from './loose'

interface FailureDetails {
  code?: number | string
  msg?: string
  unanswered?: boolean
  technical?: string
}

/**
 * A server call that failed. `code` and `msg` are the server's. `message` is fit for a user or else empty, so that a
 * caller's own text takes its place; words such as "HTTP 502" or "request:fail timeout" are in `technical`.
 */
export class ApiError extends Error {
  readonly code?: number | string
  readonly msg?: string
  readonly technical: string
  /** The request went out and no answer of the server came back, so it may have been carried out all the same. */
  readonly unanswered: boolean

  constructor(message: string, answer: FailureDetails = {}) {
    super(message)
    this.name = 'ApiError'
    this.code = answer.code
    this.msg = answer.msg
    this.technical = answer.technical ?? ''
    this.unanswered = Boolean(answer.unanswered)
  }
}

/** For `.catch(ignoreApiError)`: the request function has told the user, while a bug must still surface. */
export function ignoreApiError(error: unknown): undefined {
  if (!(error instanceof ApiError)) throw error
}

/** The server's own words for a failure, else the fallback. */
export const failureText = (error: unknown, fallback: string) => firstText(asRecord(error).msg) || fallback

export const hasCode = (error: unknown, code: number) => asText(asRecord(error).code) === String(code)

/** The server has refused the request itself. The codes of its own faults begin with 5, and a lost answer has none. */
export const isRefusal = (error: unknown) => asText(asRecord(error).code).startsWith('4')

/**
 * For the `catch` of a request that adds or deletes a record. The server may refuse because that has been done, by a try
 * whose answer was lost, so the list that does not show it has to load again.
 */
export const onRefusal = (reload: () => unknown) => (error: unknown) => {
  if (isRefusal(error)) reload()
  throw error
}
