import { getCurrentScope } from 'vue'
import { goBackOrHome, topPage } from '@/platform/navigation'
import { usePageTimer } from './usePageTimer'

/** Steps that follow a request or a toast. By then the user may have moved on, and going back would close another page. */
export function useLeave() {
  const scope = getCurrentScope()
  const page = topPage()
  const timers = usePageTimer()

  const isOnTop = () => scope?.active !== false && topPage() === page

  async function now(step: () => unknown = goBackOrHome) {
    if (isOnTop()) await step()
  }

  return { isOnTop, now, after: (ms: number, step?: () => unknown) => void timers.after(ms, () => now(step)) }
}
