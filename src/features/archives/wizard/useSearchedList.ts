import { reactive, ref } from 'vue'
import type { PageParams } from '@/api/types/common'
import { usePagedList, type Page } from '@/composables/usePagedList'
import { toast } from '@/platform/feedback'

/** A paged list under a search box. Later pages belong to the last search, whatever has been typed since. */
export function useSearchedList<Row>(
  fetchPage: (query: PageParams & { search: string }) => Promise<Page<Row>>,
  { pageSize = 20, failureText, immediate }: { pageSize?: number; failureText: string; immediate?: boolean },
) {
  const searched = ref('')
  const list = usePagedList((paging) => fetchPage({ ...paging, search: searched.value }), {
    ...{ pageSize, immediate, endBy: 'total' },
    onFailure: () => toast(failureText),
  })

  function search(text: string) {
    searched.value = text
    return list.reload()
  }

  return reactive({ list, search })
}
