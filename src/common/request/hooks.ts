import type { ImConnectionConfig } from '@/api/types/im'

interface SessionHooks {
  forceLogout(): void
  signInToIm(config: ImConnectionConfig): Promise<unknown>
}

/** The store calls the request function, so the request function reaches the store only through these. */
export const sessionHooks: Partial<SessionHooks> = {}

export function connectSession(hooks: SessionHooks) {
  Object.assign(sessionHooks, hooks)
}
