import { onHide, onShow } from '@dcloudio/uni-app'
import { getCurrentScope } from 'vue'

// The framework keeps a component's page hooks until the page unloads; these end with the component.
function whileMounted(task: () => unknown) {
  const scope = getCurrentScope()
  return () => (scope?.active ? task() : undefined)
}

/** Runs at every show of the page, the first included. In a component, the first run comes at once. */
export const usePageShow = (task: () => unknown) => void onShow(whileMounted(task))

export const usePageHide = (task: () => unknown) => void onHide(whileMounted(task))

/** Runs when the user comes back to the page, from another page or another app. */
export function usePageReturn(task: (awayMs: number) => unknown) {
  let hiddenAt = 0
  usePageHide(() => (hiddenAt = Date.now()))
  usePageShow(() => hiddenAt && task(Date.now() - hiddenAt))
}
