/*
 * Holds the tab, search text and filter of the pickup desk and feeds them to a paged order list.
 * The filter is put together from the current state when the list asks for it. The functions that
 * change the state do not reload the list themselves.
 */
import { reactive, ref } from 'vue'
import type { DeskFilter } from '@/api/types/backOffice'
import { apiRequest } from '@/common/request'
import { useShopList } from '@/features/shop/medicines/useShopList'

export const PICKUP_STATUSES = [
  { id: 'all', name: '全部' },
  { id: 'verified', name: '已核销' },
  { id: 'unverified', name: '未核销' },
]

const NO_FILTER: DeskFilter = { pickup_status: '', store_id: '', store_code: '', order_code: '', phone: '' }

/** The desk's list. The tabs and the filter both set the pickup status: the later choice is sent, but each keeps showing its own. */
export function useDesk() {
  const tab = ref('all')
  const search = ref('')
  const filter = reactive({ ...NO_FILTER, pickup_status: tab.value })
  const statusLabel = ref('')

  const orders = useShopList((params) => apiRequest('getPickupVerificationList', params), {
    // Text in the search box wins over the order code in the filter: "A1" there and "B2" in the
    // filter sends "A1".
    filter: () => ({ ...filter, order_code: search.value || filter.order_code }),
    idOf: ({ id }) => id,
  })

  function selectTab(status: string) {
    tab.value = filter.pickup_status = status
  }

  function chooseStatus(status: string) {
    filter.pickup_status = status
    statusLabel.value = PICKUP_STATUSES.find(({ id }) => id === status)?.name ?? ''
  }

  // Leaves the tab and the search text as they are; the pickup status becomes empty, not "all".
  function resetFilter() {
    Object.assign(filter, NO_FILTER)
    statusLabel.value = ''
  }

  return reactive({ tab, search, filter, statusLabel, orders, selectTab, chooseStatus, resetFilter })
}
