/*
 * Decides on each call whether the counter's total is sent now, and tells its owner once if the
 * server refuses the viewer.
 */
import { hasCode } from '@/utils/failure'
import { NO_WATCH_PERMISSION } from '@/utils/liveRoom'
import { PERIODIC_LIVE_MIN_MS } from '@/utils/watchSeconds'
import type { Clock } from '../../shared/clock'
import { reasonOf } from '../page/answers'
import type { WatchCounter } from './counter'

interface ReporterParts {
  counter: WatchCounter
  clock: Clock
  isReporter(): boolean
  send(totalSeconds: number): Promise<void>
  /** Called once, when the server says that this viewer may not watch. */
  onRefused(reason: string): void
}

/** Sends the viewer's running total, one report at a time. */
export function createWatchReporter({ counter, clock, isReporter, send, onRefused }: ReporterParts) {
  // Makes the first report due as soon as the base is known.
  let lastSentAt = -Infinity
  let isPending = false
  let wasRefused = false

  function handleFailure(error: unknown) {
    if (wasRefused || !hasCode(error, NO_WATCH_PERMISSION)) return
    wasRefused = true
    onRefused(reasonOf(error, '你没有观看权限'))
  }

  return async function periodicdLiveReport({ force = false } = {}) {
    if (!isReporter()) return
    const isDue = counter.watchServerBase !== undefined && clock.now() - lastSentAt >= PERIODIC_LIVE_MIN_MS
    // Runs even when nothing is sent, so the time watched is still added up.
    counter.flush()
    if (isPending || !(force || isDue)) return

    // A forced report may come before the base is known and then counts from 0.
    counter.watchServerBase ??= 0
    // Set before sending, so a failed report also waits out the interval.
    lastSentAt = clock.now()
    isPending = true
    await send(counter.total()).catch(handleFailure)
    isPending = false
  }
}
