/*
 * Feeds one list of lives from two sources. The stored sign-in mark and the user's roles together
 * pick either the lives of the current pharmacy or a search by category and keyword, and both
 * answers become the same kind of row. Refresh, reload and search go through load, which reads the
 * mark again before it fetches and reports whether its answer still counts.
 */
import { computed, reactive, ref } from 'vue'
import type { BoundLiveRecord } from '@/api/types/liveCentre'
import { currentPharmacy, fetchApprovedPharmacies, setCurrentPharmacy } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { useLatest } from '@/composables/useLatest'
import { useResource } from '@/composables/useResource'
import { copyAndSay } from '@/platform/clipboard'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { ignoreApiError } from '@/utils/failure'
import { asText, unwrapRows } from '@/utils/loose'
import { hasAnyRole } from '@/utils/roles'
import { toLiveListRow, type LiveListRow } from './liveListRows'

export const LIVE_LIST_TABS = [
  { label: '热门推荐', value: 'public' },
  { label: '最近直播', value: 'private' },
] as const

const STAFF_ROLES = ['admin', 'pharmacy_admin', 'manager', 'customer_service', 'shop'] as const

const cameAsStaff = () => asText(storage.get('service_login')) === '1'

async function fetchPharmacyLives() {
  // With no current pharmacy, the first approved one becomes current. The list may be empty, and
  // then undefined is passed on. That is why the id is read once more below instead of being taken
  // from the fetched record.
  if (!currentPharmacy().id) setCurrentPharmacy((await fetchApprovedPharmacies().catch(ignoreApiError))?.[0])
  const pharmacy_id = currentPharmacy().id
  if (pharmacy_id) return (await apiRequest('getLiveBeBind', { pharmacy_id })).data
  // Having no pharmacy is no failure of the load: the toast tells the user, and the list is simply
  // empty.
  toast('请先加入药店')
  return []
}

export const copyPushUrl = ({ pushUrl }: LiveListRow) =>
  pushUrl ? copyAndSay(pushUrl, '已复制推流链接') : toast('暂无推流链接')

/** Staff who signed in as staff see their pharmacy's lives; everybody else searches two categories. */
export function useLiveList() {
  const staffSignIn = ref(cameAsStaff())
  const isStaffView = computed(() => staffSignIn.value && hasAnyRole(useUserStore().userRoles, STAFF_ROLES))
  const category = ref<(typeof LIVE_LIST_TABS)[number]['value']>('public')
  const searchText = ref('')
  const loads = useLatest()

  async function fetchListedLives() {
    const params = { is_live: true, category: category.value, search: searchText.value.trim() }
    return (await apiRequest('appStudentLiveList', params)).data
  }

  const lives = useResource(
    async () =>
      unwrapRows<BoundLiveRecord>(await (isStaffView.value ? fetchPharmacyLives() : fetchListedLives())).map(
        toLiveListRow,
      ),
    { immediate: false, onReturn: 'load' },
  )

  /** Resolves with false if the load has failed or a newer one has overtaken it. */
  async function load(how: () => Promise<void>) {
    // Taken before the wait. Each load begins a new turn, so isLatest turns false for this one as
    // soon as another starts.
    const isLatest = loads.begin()
    // Must come before how(), because the loader picks its source through isStaffView. A staff
    // sign-in since the last load then takes effect with this one.
    staffSignIn.value = cameAsStaff()
    await how()
    return isLatest() && !lives.failed
  }

  /** The old rows stay until the answer comes. */
  const refresh = () => load(lives.load)
  const reload = () => load(lives.reload)

  async function search() {
    // Kept from before the wait, as the text in the field may change while the request runs, and
    // the toast should speak of the search that was made.
    const hasKeyword = searchText.value.trim() !== ''
    // A search that failed or was overtaken says nothing here, so the toasts below speak of the
    // rows now on view.
    if (!(await reload())) return
    if (!lives.data?.length) toast('暂无相关直播')
    else toast(hasKeyword ? '已按关键词筛选' : '已更新')
  }

  return reactive({ isStaffView, category, searchText, lives, refresh, reload, search })
}
