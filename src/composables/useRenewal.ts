import { hasSession } from '@/common/signIn'
import { usePageReturn } from './usePageShow'

const STALE_AFTER_MS = 10 * 60_000

export interface RenewalOptions {
  /**
   * When the user comes back to the page after ten minutes or more, what it shows loads again in silence. With "load" it
   * does so at each return, with "keep" never: for rows that hold what the user has ticked.
   */
  onReturn?: 'load' | 'keep'
}

export function useRenewal(renew: () => unknown, { onReturn }: RenewalOptions) {
  if (onReturn === 'keep') return
  let isStale = false
  usePageReturn((awayMs) => {
    isStale ||= Boolean(onReturn) || awayMs >= STALE_AFTER_MS
    // The sign-in can wait until the user does something. Once they come back from it, the page loads again.
    if (!isStale || !hasSession()) return
    isStale = false
    return renew()
  })
}
