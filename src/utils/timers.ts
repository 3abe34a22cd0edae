export type Timers = ReturnType<typeof createTimers>

/** A group of timers that can be ended together. `after` and `every` return the function that cancels that timer. */
export function createTimers() {
  const running = new Set<() => void>()

  function track(clear: () => void) {
    const cancel = () => {
      clear()
      running.delete(cancel)
    }
    running.add(cancel)
    return cancel
  }

  function after(ms: number, task: () => unknown) {
    const id = setTimeout(() => {
      cancel()
      task()
    }, ms)
    const cancel = track(() => clearTimeout(id))
    return cancel
  }

  function every(ms: number, task: () => unknown) {
    const id = setInterval(task, ms)
    return track(() => clearInterval(id))
  }

  return { after, every, clear: () => running.forEach((cancel) => cancel()) }
}
