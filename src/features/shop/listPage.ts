import type { ApiResult } from '@/api/types/common'
import { toastError } from '@/platform/feedback'

export const BRIEF_TOAST = { duration: 1000 }

/** One page of a shop list, without its `total`: these lists end only at a short page. */
export async function listPage<Row>(request: Promise<ApiResult<Row[]>>) {
  try {
    return { data: (await request).data }
  } catch (error) {
    toastError('加载失败', BRIEF_TOAST)
    throw error
  }
}
