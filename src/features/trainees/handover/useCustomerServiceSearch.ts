/*
 * Keeps a paged list of customer-service staff in step with a search box. Typing reloads the list
 * after a pause, a new search type reloads it at once, and both rely on the filter reading the
 * shared search state.
 */
import { reactive, watch } from 'vue'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { usePageTimer } from '@/composables/usePageTimer'
import { toast } from '@/platform/feedback'

const TYPING_PAUSE_MS = 500

export const COLLEAGUE_SEARCH_TYPES = [
  { id: 'name', name: '客服' },
  { id: 'phone', name: '手机号' },
  { id: 'team', name: '所属渠道' },
] as const

type SearchType = (typeof COLLEAGUE_SEARCH_TYPES)[number]

/** The pharmacy's customer-service staff, searched as the user types. */
export function useCustomerServiceSearch() {
  const search = reactive<{ type: SearchType; text: string }>({ type: COLLEAGUE_SEARCH_TYPES[0], text: '' })
  const timer = usePageTimer()

  const list = usePagedList((params) => apiRequest('getPharmacyCustomerService', params), {
    filter: () => ({ search: search.text, search_field: search.type.id, pharmacy_id: getCurrentPharmacyId() }),
    pageSize: 20,
    idOf: ({ id }) => id,
    onFailure: () => toast('获取数据失败'),
  })

  watch(
    () => search.text,
    () => {
      // Each change drops the reload still waiting, so a burst of typing ends in one reload, 500
      // ms after the last key.
      timer.clear()
      timer.after(TYPING_PAUSE_MS, list.reload)
    },
  )
  // Without text there is nothing to search by, so a new type alone reloads nothing.
  watch(
    () => search.type,
    () => search.text && list.reload(),
  )

  return { search, list }
}
