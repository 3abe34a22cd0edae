import { createTimers } from '@/utils/timers'

/** Time as a module sees it. `after` and `every` return the function that cancels that timer. */
export interface Clock {
  now(): number
  after(ms: number, task: () => unknown): () => void
  every(ms: number, task: () => unknown): () => void
}

/** The real clock; `clear` ends every timer that was started through it. */
export const createClock = () => ({ ...createTimers(), now: () => Date.now() })

/** A place for at most one timer: starting one cancels the one before. */
export function createTimerSlot(clock: Clock) {
  let cancel: (() => void) | undefined

  function stop() {
    cancel?.()
    cancel = undefined
  }

  return {
    stop,
    isRunning: () => cancel !== undefined,
    after(ms: number, task: () => unknown) {
      stop()
      cancel = clock.after(ms, () => {
        cancel = undefined
        task()
      })
    },
    every(ms: number, task: () => unknown) {
      stop()
      cancel = clock.every(ms, task)
    },
  }
}
