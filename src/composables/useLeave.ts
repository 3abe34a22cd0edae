import { getCurrentScope } from 'vue'
import { goBackOrHome, ownPage, topPage } from '@/platform/navigation'
import { usePageTimer } from './usePageTimer'

/**
 * Takes one step, such as going back, only while this page is still on top: for what a page does by itself, after its
 * first load or a toast, and for a task that goes on without that step. `whileHere` ends a task that the user began.
 */
export function useLeave() {
  const scope = getCurrentScope()
  const page = ownPage()
  const timers = usePageTimer()

  const isOnTop = () => scope?.active !== false && topPage() === page

  async function now(step: () => unknown = goBackOrHome) {
    if (isOnTop()) await step()
  }

  return { isOnTop, now, after: (ms: number, step?: () => unknown) => void timers.after(ms, () => now(step)) }
}
