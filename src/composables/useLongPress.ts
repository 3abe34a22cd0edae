import { usePageTimer } from './usePageTimer'

const LONG_PRESS_MS = 2500

/** The press that opens a developer's tool, too long to happen by accident. Bind the result with `v-on`. */
export function useLongPress(task: () => unknown) {
  const timers = usePageTimer()

  function press() {
    timers.clear()
    timers.after(LONG_PRESS_MS, task)
  }

  return {
    touchstart: press,
    touchend: timers.clear,
    touchcancel: timers.clear,
    mousedown: press,
    mouseup: timers.clear,
    mouseleave: timers.clear,
  }
}
