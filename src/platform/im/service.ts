import type { ImService } from '../device/im'

/** The library is large, and only a signed-in user needs it. */
export const im: ImService = {
  loadClient: async () => (await import('./client')).sharedImClient(),
}
