import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'

/** One step of a share, under the loading overlay. The share ends quietly once the user has left the page. */
export const generate = <T>(step: () => Promise<T>, title = '生成中...') => whileHere(withLoading(step, title))
