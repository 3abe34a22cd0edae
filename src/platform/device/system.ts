export type Os = 'android' | 'ios' | 'harmony' | 'web'

export interface SystemService {
  os(): Os
  /** The origin that served the app; "" on a phone. */
  origin(): string
  /** The web runtime hands a page its query decoded, the phone runtime as it was written. */
  decodesPageQuery: boolean
}
