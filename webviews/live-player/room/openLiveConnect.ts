import { oneAtATime, sleep } from '@/utils/async'
import { hasCode } from '@/utils/failure'
import { NO_WATCH_PERMISSION } from '@/utils/liveRoom'
import { createTimerSlot, type Clock } from '../../shared/clock'
import { log } from '../log'
import { retryPause } from '../page/retryPause'
import { secondsUntilStart } from './schedule'
import type { RoomState } from './state'

const OPEN_LIVE_POLL_INTERVAL_MS = 8000
const OPEN_LIVE_POLL_MAX_ATTEMPTS = 5
const SCHEDULE_TICK_MS = 1000
const SHORTEST_INTERVAL_MS = 2000
/** An answer that takes longer still counts, but no longer holds up the next question. */
const ANSWER_WAIT_MS = 10_000

interface ConnectParts {
  room: RoomState
  clock: Clock
  /** Reads the room once and tells whether there is nothing left to wait for. */
  attempt(): Promise<boolean>
}

/**
 * Asks a few times for the stream of a live that should have begun, by an IM notice or by the clock. While the viewer
 * waits, it also asks now and then: no notice comes while their second phone has the IM connection.
 */
export function createOpenLiveConnect({ room, clock, attempt }: ConnectParts) {
  const nextAttempt = createTimerSlot(clock)
  const scheduleTick = createTimerSlot(clock)
  let attemptsLeft = 0
  let failures = 0
  let fallbackTriggered = false

  // Any viewer can send the notice of an opening, as often as they like.
  const ask = oneAtATime(async () => {
    if (attemptsLeft === 0) return
    attemptsLeft--
    const answer = attempt().catch((error) => {
      log.warn('open-live getBindLiveInfo', error)
      return hasCode(error, NO_WATCH_PERMISSION) || undefined
    })
    const isDone = await Promise.race([answer, sleep(ANSWER_WAIT_MS)])
    if (isDone) return stopAsking()
    failures = isDone === undefined ? failures + 1 : 0
    askAfter(attemptsLeft > 0 && failures === 0 ? OPEN_LIVE_POLL_INTERVAL_MS : retryPause(failures || undefined))
  }, SHORTEST_INTERVAL_MS)

  function askAfter(ms: number) {
    if (attemptsLeft > 0 || room.phase === 'waiting') nextAttempt.after(ms, () => start(1))
  }

  function stopAsking() {
    attemptsLeft = 0
    nextAttempt.stop()
  }

  function start(attempts = OPEN_LIVE_POLL_MAX_ATTEMPTS) {
    if (room.isLiveStreamReady) return
    attemptsLeft = Math.max(attemptsLeft, attempts)
    void ask()
  }

  /** The notice may never come, so the scheduled time starts one connect too. */
  function tryDraftScheduleOpenLiveFallback() {
    const secondsLeft = secondsUntilStart(room, clock.now())
    if (secondsLeft === undefined) return scheduleTick.stop()
    if (secondsLeft > 0 || fallbackTriggered) return
    fallbackTriggered = true
    start()
  }

  function startDraftScheduleWatch() {
    if (!nextAttempt.isRunning()) askAfter(retryPause())
    scheduleTick.every(SCHEDULE_TICK_MS, tryDraftScheduleOpenLiveFallback)
    tryDraftScheduleOpenLiveFallback()
  }

  function stop() {
    stopAsking()
    scheduleTick.stop()
  }

  return { start, startDraftScheduleWatch, stop }
}
