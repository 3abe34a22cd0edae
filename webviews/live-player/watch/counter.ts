import { roundSeconds, watchedBetween } from '@/utils/watchSeconds'
import type { Clock } from '../../shared/clock'

export type WatchCounter = ReturnType<typeof createWatchCounter>

/**
 * The server's figure plus the time watched on this page. A flush adds only the time since the last one, so any number
 * of callers may flush without counting a second twice.
 */
export function createWatchCounter(clock: Pick<Clock, 'now'>, isWatching: () => boolean) {
  let watchSessionAccum = 0
  let countedUntil: number | undefined

  function uncountedSeconds() {
    return countedUntil !== undefined && isWatching() ? watchedBetween(countedUntil, clock.now()) : 0
  }

  const counter = {
    /** Undefined until it is known. */
    watchServerBase: undefined as number | undefined,

    total: (): number => roundSeconds((counter.watchServerBase ?? 0) + watchSessionAccum + uncountedSeconds()),

    flush() {
      if (!isWatching()) return
      watchSessionAccum += uncountedSeconds()
      countedUntil = clock.now()
    },

    /** Counts from now, unless the count is running. */
    begin() {
      countedUntil ??= clock.now()
    },

    /** The time until the next `begin` or `flush` is not counted. */
    interrupt() {
      countedUntil = undefined
    },

    /** Forgets the time watched on this page. */
    restart() {
      watchSessionAccum = 0
      countedUntil = clock.now()
    },
  }
  return counter
}
