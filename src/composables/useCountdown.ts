import { reactive, ref } from 'vue'
import { usePageTimer } from './usePageTimer'

/** Whole seconds that run down to 0 and end with the page. */
export function useCountdown() {
  const left = ref(0)
  const timers = usePageTimer()

  function stop() {
    timers.clear()
    left.value = 0
  }

  function start(seconds: number) {
    stop()
    left.value = seconds
    timers.every(1000, () => (left.value > 1 ? left.value-- : stop()))
  }

  return reactive({ left, start, stop })
}
