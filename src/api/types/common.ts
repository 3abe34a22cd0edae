/** The server sends ids as numbers or texts, and page queries always as texts: compare them with `sameId`. */
export type Id = number | string

export type NoParams = Record<never, never>

export interface PageParams {
  page: number
  page_size: number
}

/** The body of a successful answer. Any of them may come without `data`. */
export interface ApiResult<Data = unknown> {
  code?: number | string
  data?: Data | null
  msg?: string
  /** The number of rows of a paged list. */
  total?: number
}

/** The sign-in part that the `data` of any answer may carry. */
export interface AuthTokens {
  token?: string
  /** Remaining lifetime in milliseconds. */
  expires_at?: number
  im_uid?: Id
  im_token?: string
}
