import { isSignedIn } from '@/common/signIn'
import { storage } from '@/platform/storage'
import { usePageReturn } from './usePageShow'

const STALE_AFTER_MS = 10 * 60_000

export interface RenewalOptions {
  /**
   * When the user comes back to the page after ten minutes or more, what it shows loads again in silence. With "load" it
   * does so at each return, with "keep" never: for rows that hold what the user has ticked.
   */
  onReturn?: 'load' | 'keep'
}

/** A request after the session's end would open the login page, which can wait until the user does something. */
const hasSession = () => isSignedIn() && !(Number(storage.get('AuthorizationExpiry')) < Date.now())

export function useRenewal(renew: () => unknown, { onReturn }: RenewalOptions) {
  if (onReturn === 'keep') return
  let isStale = false
  usePageReturn((awayMs) => {
    isStale ||= Boolean(onReturn) || awayMs >= STALE_AFTER_MS
    // Who has to sign in first comes back from the login page before long.
    if (!isStale || !hasSession()) return
    isStale = false
    return renew()
  })
}
