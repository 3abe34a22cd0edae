/*
 * Keeps the list of pickup orders under one tab and an optional order code, and keeps it current.
 * The tab may be asked for through storage, both at the start and on each return to the page.
 * Order events then remove or refresh single rows without a reload.
 */
import { onScopeDispose, reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { usePageReturn } from '@/composables/usePageShow'
import { refreshOrderRow } from '@/features/orders/medicineOrders/list/rowUpdates'
import { useShopList } from '@/features/shop/medicines/useShopList'
import { storage } from '@/platform/storage'
import { asNumber, sameId } from '@/utils/loose'

const ALL = { label: '全部', value: 'all' }

/**
 * `switchOrderType` is a position in this list: 1 opens the completed orders, and a position
 * beyond the end falls back to all.
 */
export const PICKUP_TABS = [ALL, { label: '已完成', value: 'completed' }, { label: '待自提', value: 'pending' }]

/** The tab that another page has asked for through storage, as it does for the customer's order list. */
function requestedTab() {
  if (storage.take('openCivilianOrderList')) {
    storage.set('orderListMode', 'civilian')
    return ALL.value
  }
  // In "civilian" mode a stored tab is left where it is.
  const index = storage.get('orderListMode') === 'civilian' ? undefined : storage.take('switchOrderType')
  return index === undefined ? undefined : (PICKUP_TABS[asNumber(index)] ?? ALL).value
}

export function usePickupOrders() {
  const tab = ref(requestedTab() ?? ALL.value)
  const orderCode = ref('')

  const orders = useShopList((params) => apiRequest('getOrderListManagementSide', params), {
    // An empty order code is left out of the request altogether.
    filter: () => ({ pickup: tab.value, ...(orderCode.value && { order_code: orderCode.value }) }),
    idOf: ({ id }) => id,
  })

  // The order that was opened may have been handed over meanwhile.
  usePageReturn(() => {
    const asked = requestedTab() ?? tab.value
    if (asked === tab.value) return orders.renew()
    // Has to precede the reload, whose filter reads the tab.
    tab.value = asked
    return orders.reload()
  })

  useAppEvent('modifyOrder', (id, action) => {
    const row = orders.rows.find(({ order_id }) => sameId(order_id, id))
    // Under a narrower tab an updated order may no longer fit, so it is removed; under "all" its
    // row is refreshed.
    const leavesList = action === 'delOrder' || (action === 'updateOrder' && tab.value !== ALL.value)
    if (row) return leavesList ? orders.remove(row) : refreshOrderRow(id, row)
  })

  // Drops a tab request that is still stored, so that it does not act on a later visit.
  onScopeDispose(() => storage.remove('switchOrderType'))

  return reactive({ tab, orderCode, orders })
}
