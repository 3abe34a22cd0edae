/*
 * Keeps a pharmacy's list of lives in step with the chosen pharmacy and the search. Starting
 * empties both the pharmacy and the list before loading the pharmacy, and reload, which is also
 * handed to the pharmacy as its callback, fetches the list once one is chosen.
 */
import { onReachBottom } from '@dcloudio/uni-app'
import { reactive, ref } from 'vue'
import type { PharmacyLiveRecord } from '@/api/types/liveCentre'
import { apiRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { useWorkingPharmacy } from '@/features/account/session/useWorkingPharmacy'
import { LEAD_IN_PATH, UNSUPPORTED_LESSON } from '@/features/courses/enrolment/leadIn'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import type { Query } from '@/utils/url'

export type TopicList = ReturnType<typeof useTopicList>

/** A pharmacy's lives by topic, for its staff. The page says when to `start`. */
export function useTopicList() {
  const searchText = ref('')
  // The search in force, copied from the input on reload. Later pages keep using it, so text typed
  // between two pages cannot mix the results of two searches.
  let search = ''

  // The callback reads both constants below, so it must not run before they are assigned.
  const pharmacy = useWorkingPharmacy(reload)
  const list = usePagedList(
    (paging) => apiRequest('getLiveList', { pharmacy_id: pharmacy.chosen?.id ?? '', search, ...paging }),
    { idOf: ({ id }) => id, immediate: false },
  )

  async function reload(): Promise<void> {
    if (!pharmacy.chosen) return
    search = searchText.value
    await list.reload()
  }

  function clear() {
    pharmacy.clear()
    list.clear()
  }

  function start() {
    clear()
    return pharmacy.load()
  }

  // Stores the live and its sharer for any type, and drops the camp period so that one left from
  // an earlier live is not carried over.
  function open({ id = '', type }: PharmacyLiveRecord, query: Query = {}) {
    storage.set('live_id', id)
    storage.set('live_sharer_id', useUserStore().userId)
    storage.remove('live_campPeriod')
    // The caller's query is spread last and can override the id and is_admin.
    if (type === 'volc' || type === 'tencentcloud') void toPath(LEAD_IN_PATH, { id, is_admin: true, ...query })
    else if (type === 'vzan') toast(UNSUPPORTED_LESSON)
  }

  onReachBottom(() => pharmacy.chosen && list.loadMore())

  return reactive({ searchText, pharmacy, list, start, clear, reload, open })
}
