import type { PageParams } from '@/api/types/common'
import type { Page, PagedListOptions } from '@/composables/usePagedList'
import { useShopList } from '@/features/shop/medicines/useShopList'

/** A list whose later pages belong to the filter that page 1 was asked with, whatever has been typed since. */
export function useFilteredList<Filter extends object, Row>(
  readFilter: () => Filter,
  fetchPage: (params: PageParams & Filter) => Promise<Page<Row>>,
  options?: PagedListOptions,
) {
  let filter: Filter
  return useShopList(async (paging) => {
    if (paging.page === 1) filter = readFilter()
    return fetchPage({ ...paging, ...filter })
  }, options)
}
