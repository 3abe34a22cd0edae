import type { ImConnectionConfig } from '@/api/types/im'

interface SessionHooks {
  forceLogout(): void
  /** A live or a call is running, which would end with its page. */
  isUserHeld(): boolean
  /** An open form holds what the user has filled in. */
  holdsInput(): boolean
  signInToIm(config: ImConnectionConfig): Promise<unknown>
}

/** The store calls the request function, so the request function reaches the store only through these. */
export const sessionHooks: Partial<SessionHooks> = {}

export function connectSession(hooks: SessionHooks) {
  Object.assign(sessionHooks, hooks)
}
