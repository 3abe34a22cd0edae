import { onPullDownRefresh } from '@dcloudio/uni-app'
import { stopPullDownRefresh } from '@/platform/page'

/** Runs the task when the page is pulled down, and ends the animation however the task ends. */
export function usePullDown(task?: () => unknown) {
  onPullDownRefresh(async () => {
    try {
      await task?.()
    } finally {
      stopPullDownRefresh()
    }
  })
}
