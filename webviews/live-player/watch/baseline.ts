import { ignore } from '@/utils/async'
import { createTimerSlot, type Clock } from '../../shared/clock'
import { log } from '../log'
import type { WatchCounter } from './counter'

const WATCH_BASELINE_WAIT_MS = 2500

interface BaselineParts {
  counter: WatchCounter
  clock: Clock
  /** The figure that the host put into the query. */
  initialWatchTime: number | undefined
  fetchWatchTime(): Promise<number | undefined>
  onKnown(): void
}

/** Finds out, once per page, how long the viewer had watched before. */
export function createWatchBaseline({ counter, clock, initialWatchTime, fetchWatchTime, onKnown }: BaselineParts) {
  const patience = createTimerSlot(clock)
  let isArmed = false

  function settle(seconds?: number) {
    patience.stop()
    counter.watchServerBase = seconds ?? counter.watchServerBase ?? 0
    onKnown()
  }

  /** If the server is slow, counting starts from 0; its figure replaces that 0 when it comes. */
  async function askWithDeadline() {
    patience.after(WATCH_BASELINE_WAIT_MS, settle)
    settle(await fetchWatchTime().catch((error) => void log.warn('progressLive', error)))
  }

  async function askServer() {
    const seconds = await fetchWatchTime().catch(ignore)
    if (seconds === undefined) await askWithDeadline()
    else settle(seconds)
  }

  return {
    isArmed: () => isArmed,
    stopWaiting: patience.stop,

    arm() {
      if (isArmed) return
      isArmed = true
      if (initialWatchTime === undefined) askServer()
      else settle(initialWatchTime)
    },
  }
}
