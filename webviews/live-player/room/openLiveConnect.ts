import { createLatest } from '@/utils/async'
import { hasCode } from '@/utils/failure'
import { NO_WATCH_PERMISSION } from '@/utils/liveRoom'
import { createTimerSlot, type Clock } from '../../shared/clock'
import { log } from '../log'
import { secondsUntilStart } from './schedule'
import type { RoomState } from './state'

const OPEN_LIVE_POLL_INTERVAL_MS = 8000
const OPEN_LIVE_POLL_MAX_ATTEMPTS = 5
const SCHEDULE_TICK_MS = 1000

/** What the page posts in its first moments can be lost. */
export const EARLY_POST_DELAY_MS = 150

interface ConnectParts {
  room: RoomState
  clock: Clock
  isHostReady(): boolean
  /** Reads the room once and tells whether there is nothing left to wait for. */
  attempt(isCurrent: () => boolean): Promise<boolean>
}

/** Asks a few times for the stream of a live that should have begun, by an IM notice or by the clock. */
export function createOpenLiveConnect({ room, clock, isHostReady, attempt }: ConnectParts) {
  const runs = createLatest()
  const attemptTimer = createTimerSlot(clock)
  const scheduleTick = createTimerSlot(clock)
  let everDispatched = false
  let fallbackTriggered = false

  async function send(attemptsLeft: number, isCurrent: () => boolean) {
    everDispatched = true
    const isDone = await attempt(isCurrent).catch((error) => {
      log.warn('open-live getBindLiveInfo', error)
      return hasCode(error, NO_WATCH_PERMISSION)
    })
    if (isDone || attemptsLeft === 1 || !isCurrent()) return
    attemptTimer.after(OPEN_LIVE_POLL_INTERVAL_MS, () => send(attemptsLeft - 1, isCurrent))
  }

  /** A connect that is running begins again from its first attempt. */
  function start() {
    if (room.isLiveStreamReady) return
    const isCurrent = runs.begin()
    const sendFirst = () => send(OPEN_LIVE_POLL_MAX_ATTEMPTS, isCurrent)
    attemptTimer.stop()
    if (isHostReady()) sendFirst()
    else attemptTimer.after(EARLY_POST_DELAY_MS, sendFirst)
  }

  /** The notice may never come, so the scheduled time starts one connect too. */
  function tryDraftScheduleOpenLiveFallback() {
    const secondsLeft = secondsUntilStart(room, clock.now())
    if (secondsLeft === undefined) return scheduleTick.stop()
    if (secondsLeft > 0 || (fallbackTriggered && everDispatched)) return
    fallbackTriggered = true
    start()
  }

  function startDraftScheduleWatch() {
    scheduleTick.every(SCHEDULE_TICK_MS, tryDraftScheduleOpenLiveFallback)
    tryDraftScheduleOpenLiveFallback()
  }

  function stop() {
    runs.cancel()
    attemptTimer.stop()
    scheduleTick.stop()
  }

  return { start, startDraftScheduleWatch, stop }
}
