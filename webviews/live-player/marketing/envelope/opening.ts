import type { Clock } from '../../../shared/clock'
import { formatWatchCountdown } from '../../watch/seconds'

const OPEN_ANIMATION_MS = 750

/** Settles as the request does, but not before the envelope has opened. */
export function withOpenAnimation<T>(clock: Clock, request: Promise<T>) {
  const animation = new Promise<void>((resolve) => clock.after(OPEN_ANIMATION_MS, resolve))
  return request.finally(() => animation)
}

export const watchHint = (secondsLeft: number) => `需观看满${formatWatchCountdown(secondsLeft)}即可`
