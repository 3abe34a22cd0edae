import type { ApiDefinition, ApiMethod } from '@/api/entry'
import type { Headers } from '@/platform/http'
import type { LooseRecord } from '@/utils/loose'

/** Reserved keys of a call's parameters: they steer the request and never reach the server. */
export interface ApiCallOptions {
  _method?: ApiMethod | Uppercase<ApiMethod>
  /** Appended to the path as it is: build it with `toQueryString` or `encodeValue`. */
  _url?: string
  /** No toast, no modal, no retry and no sign-out. */
  noMessage?: boolean
  /**
   * Failures that the caller words itself or leaves unsaid: refusals by their code or, as "refused", all of them, and
   * "dropped" for a connection that dropped or timed out. Unlike after `noMessage`, an expired session is renewed. A call
   * that leaves all refusals unsaid is not retried either.
   */
  noMessageFor?: readonly (number | 'refused' | 'dropped')[]
  _timeout?: number
  _requestHeaders?: Headers
}

export interface Call {
  name: string
  entry: ApiDefinition
  params: LooseRecord & ApiCallOptions
  /** Takes the message about a failure, for a caller that shows it later or not at all. */
  tell?: (show: () => unknown) => void
}
