import { asNumber } from './loose'

// The rules of watch time, which the live viewer page and its host must count alike.

export const WATCH_REPORT_INTERVAL_MS = 5000
/** The least time between two reports that are not forced. */
export const PERIODIC_LIVE_MIN_MS = 3000
/** A gap this long means that the phone was asleep. */
const LONGEST_GAP_SECONDS = 3600

export const roundSeconds = (seconds: number) => Math.round(seconds * 100) / 100

/** A number of at least 0, with two decimals; anything else is no figure. */
export function readWatchSeconds(value: unknown) {
  const seconds = asNumber(value, -1)
  return seconds >= 0 ? roundSeconds(seconds) : undefined
}

/** The seconds that count as watched between two instants. */
export function watchedBetween(fromMs: number, untilMs: number) {
  const seconds = (untilMs - fromMs) / 1000
  return seconds > 0 && seconds < LONGEST_GAP_SECONDS ? seconds : 0
}
