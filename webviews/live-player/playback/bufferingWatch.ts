import { createTimerSlot, type Clock } from '../../shared/clock'

const LONG_STALL_MS = 5000
const POLL_MS = 5000
const DEAD_AFTER_MS = 20_000

interface Stalls {
  onLongStall(): void
  /** Nothing has come for so long that nothing will. */
  onDeadStream(): void
}

/** Calls its listeners again and again once the video has been buffering for a while, until it is stopped. */
export function createBufferingWatch(clock: Clock, { onLongStall, onDeadStream }: Stalls) {
  const stallTimer = createTimerSlot(clock)
  const poll = createTimerSlot(clock)
  const deadStream = createTimerSlot(clock)
  let patienceMs = DEAD_AFTER_MS

  function startWaitingBindLivePollLoop() {
    if (poll.isRunning()) return
    poll.every(POLL_MS, onLongStall)
    onLongStall()
  }

  /** Waits longer each time, or a slow network would never get to play. */
  function giveStreamUp() {
    patienceMs += DEAD_AFTER_MS
    deadStream.after(patienceMs, giveStreamUp)
    onDeadStream()
  }

  return {
    start() {
      stallTimer.after(LONG_STALL_MS, startWaitingBindLivePollLoop)
      deadStream.after(patienceMs, giveStreamUp)
    },
    stop() {
      patienceMs = DEAD_AFTER_MS
      stallTimer.stop()
      poll.stop()
      deadStream.stop()
    },
  }
}
