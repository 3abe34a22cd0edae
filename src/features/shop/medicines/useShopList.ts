import type { PageParams } from '@/api/types/common'
import { usePagedList, type Page, type PagedListOptions } from '@/composables/usePagedList'
import { toastError } from '@/platform/feedback'

export const BRIEF_TOAST = { duration: 1000 }

/** A paged list of the shop or its back office. It ignores the answer's `total`: these lists end only at a short page. */
export function useShopList<Row, Filter extends object = object>(
  fetchPage: (params: PageParams & Filter) => Promise<Page<Row>>,
  options?: PagedListOptions<Filter, Row>,
) {
  return usePagedList<Row, Filter>(async (params) => ({ data: (await fetchPage(params)).data }), {
    ...options,
    onFailure: () => toastError('加载失败', BRIEF_TOAST),
  })
}
