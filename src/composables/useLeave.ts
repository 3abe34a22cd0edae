import { getCurrentScope } from 'vue'
import { goBackOrHome, topPage } from '@/platform/navigation'
import { usePageTimer } from './usePageTimer'

/**
 * Navigates after a request or a toast, but only while this page is still on top. The user may have moved on meanwhile,
 * and going back would then close another page.
 */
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
