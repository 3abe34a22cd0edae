import { reactive, ref } from 'vue'
import { usePageTimer } from '@/composables/usePageTimer'

/** The cells around the button, clockwise from the top left. */
const RING = [0, 1, 2, 5, 8, 7, 6, 3]
const LEAST_STEPS = 3 * RING.length
const STEP_MS = 100
const SLOWDOWN = { fromMs: 80, byMs: 220 }
const NO_CELL = -1

interface Target {
  cell: number
  onRest(): void
}

/** The highlight that runs around the grid until it is told where to land, and then slows down towards that cell. */
export function useSpin() {
  const spinning = ref(false)
  const highlighted = ref(NO_CELL)
  const timers = usePageTimer()
  let target: Target | undefined
  let count = 0

  const advance = () => (highlighted.value = RING[count++ % RING.length] ?? NO_CELL)

  function run() {
    advance()
    if (target && count >= LEAST_STEPS) slowDown(target)
    else timers.after(STEP_MS, run)
  }

  /** Slows down over the way to the target plus one full lap, then rests for one interval. */
  function slowDown({ cell, onRest }: Target) {
    const base = count
    const ahead = RING.indexOf(cell) - RING.indexOf(highlighted.value)
    const distance = RING.includes(cell) ? (ahead + RING.length) % RING.length : 0
    const stopCount = base + distance + RING.length + 1

    const wait = () => {
      const progress = (count - base) / (stopCount - base)
      timers.after(Math.round(SLOWDOWN.fromMs + progress ** 2 * SLOWDOWN.byMs), step)
    }

    function step() {
      advance()
      if (count < stopCount) return wait()
      highlighted.value = cell
      spinning.value = false
      onRest()
    }

    wait()
  }

  function reset() {
    timers.clear()
    spinning.value = false
    highlighted.value = NO_CELL
    target = undefined
    count = 0
  }

  function start() {
    reset()
    spinning.value = true
    timers.after(STEP_MS, run)
  }

  const landOn = (cell: number, onRest: () => void) => void (target = { cell, onRest })

  return reactive({ spinning, highlighted, start, landOn, reset })
}
