import { createTimerSlot, type Clock } from '../../shared/clock'

const LONG_STALL_MS = 5000
const POLL_MS = 5000

/** Calls `onLongStall` again and again once the video has been buffering for a while, until it is stopped. */
export function createBufferingWatch(clock: Clock, onLongStall: () => void) {
  const stallTimer = createTimerSlot(clock)
  const poll = createTimerSlot(clock)

  function startWaitingBindLivePollLoop() {
    if (poll.isRunning()) return
    poll.every(POLL_MS, onLongStall)
    onLongStall()
  }

  return {
    start: () => stallTimer.after(LONG_STALL_MS, startWaitingBindLivePollLoop),
    stop() {
      stallTimer.stop()
      poll.stop()
    },
  }
}
