import { reactive, ref } from 'vue'
import type { PageParams } from '@/api/types/common'
import { toast } from '@/platform/feedback'
import { usePagedList, type Page, type PagedListOptions } from './usePagedList'

/** A paged list under a search box. Later pages belong to the last search, whatever has been typed since. */
export function useSearchedList<Row, Filter extends object = object>(
  fetchPage: (query: PageParams & Filter & { search: string }) => Promise<Page<Row>>,
  {
    failureText,
    presetSearch = '',
    ...options
  }: PagedListOptions<Filter> & { failureText?: string; presetSearch?: string },
) {
  const searched = ref(presetSearch)
  const list = usePagedList<Row, Filter>((params) => fetchPage({ ...params, search: searched.value }), {
    pageSize: 20,
    endBy: 'total',
    onFailure: () => failureText && toast(failureText),
    ...options,
  })

  function search(text: string) {
    searched.value = text
    return list.reload()
  }

  return reactive({ list, search })
}
