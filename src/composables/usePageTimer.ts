import { getCurrentScope, onScopeDispose } from 'vue'
import { createTimers, type Timers } from '@/utils/timers'

/** Timers that are cleared with their page or component. A timer started after that, say by a late answer, never runs. */
export function usePageTimer(): Timers {
  const scope = getCurrentScope()
  const timers = createTimers()
  onScopeDispose(timers.clear)

  const whileAlive =
    (start: Timers['after']): Timers['after'] =>
    (ms, task) => {
      const cancel = start(ms, task)
      if (scope?.active === false) cancel()
      return cancel
    }

  return { after: whileAlive(timers.after), every: whileAlive(timers.every), clear: timers.clear }
}
