import type { PageParams } from '@/api/types/common'
import { usePagedList, type Page, type PagedListOptions } from '@/composables/usePagedList'
import { toastError } from '@/platform/feedback'

export const BRIEF_TOAST = { duration: 1000 }

/** A paged list of the shop. It ignores the answer's `total`: these lists end only at a short page. */
export function useShopList<Row>(fetchPage: (paging: PageParams) => Promise<Page<Row>>, options?: PagedListOptions) {
  return usePagedList(async (paging) => ({ data: (await fetchPage(paging)).data }), {
    ...options,
    onFailure: () => toastError('加载失败', BRIEF_TOAST),
  })
}
