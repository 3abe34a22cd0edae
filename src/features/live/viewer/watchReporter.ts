import { failureText, hasCode } from '@/utils/failure'
import { NO_WATCH_PERMISSION } from '@/utils/liveRoom'
import { createTimers } from '@/utils/timers'
import { PERIODIC_LIVE_MIN_MS, roundSeconds, WATCH_REPORT_INTERVAL_MS, watchedBetween } from '@/utils/watchSeconds'

export interface WatchReporterOptions {
  /** Seconds that the server credited before this visit, if it has told them. */
  credited: number | undefined
  fetchCredited: () => Promise<number>
  /** Whether the viewer's time still counts. */
  isReporter: () => boolean
  send: (watchTime: number) => Promise<unknown>
  onReported: (watchTime: number) => void
  /** The server says that this viewer may not watch; reporting has ended. */
  onRefused: (message: string) => void
}

export type WatchReporter = ReturnType<typeof createWatchReporter>

/** Counts and reports the watch time of one opening of the viewer, one request at a time. */
export function createWatchReporter(options: WatchReporterOptions) {
  const { isReporter, send, onReported, onRefused } = options
  const timers = createTimers()
  let { credited } = options
  /** Of this visit. */
  let watchTime = 0
  /** The time up to which seconds have been counted; none while paused. */
  let lastMark: number | undefined
  let lastReportAt = 0
  let inFlight = false
  let refused = false

  function accumulate() {
    if (lastMark === undefined || !isReporter()) return
    watchTime = roundSeconds(watchTime + watchedBetween(lastMark, Date.now()))
    lastMark = Date.now()
  }

  function handleWatchReportError(error: unknown) {
    // After any other failure the next report carries the sum. Viewers who have left are told once they are back.
    if (refused || lastMark === undefined || !hasCode(error, NO_WATCH_PERMISSION)) return
    refused = true
    stop()
    onRefused(failureText(error, '你没有观看权限'))
  }

  /** A sum without the credited seconds would take the place of the right one. */
  async function sendTotal() {
    credited ??= await options.fetchCredited()
    await send(roundSeconds(credited + watchTime))
    onReported(roundSeconds(credited + watchTime))
  }

  async function reportWatchTime({ forced = false } = {}) {
    accumulate()
    const tooSoon = !forced && Date.now() - lastReportAt < PERIODIC_LIVE_MIN_MS
    if (inFlight || tooSoon || !isReporter()) return
    inFlight = true
    lastReportAt = Date.now()
    await sendTotal().catch(handleWatchReportError)
    inFlight = false
  }

  function resume() {
    if (lastMark !== undefined || !isReporter()) return
    lastMark = Date.now()
    timers.every(WATCH_REPORT_INTERVAL_MS, reportWatchTime)
  }

  function start() {
    resume()
    void reportWatchTime({ forced: true })
  }

  function stop({ finalReport = false } = {}) {
    if (finalReport) void reportWatchTime({ forced: true })
    timers.clear()
    lastMark = undefined
  }

  return { start, resume, stop }
}
