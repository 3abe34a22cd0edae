/*
 * Holds the state of the order list: mode, tab, search and the pages loaded for them. `select`
 * changes mode and tab and then reloads, and `switchMode` and `search` end in a reload too. A
 * `modifyOrder` event instead changes single rows in place, without loading the list again.
 */
import { computed, reactive, ref } from 'vue'
import type { OrderSearchField } from '@/api/types/order'
import { useAppEvent } from '@/composables/useAppEvent'
import { usePagedList } from '@/composables/usePagedList'
import { toast } from '@/platform/feedback'
import { setPageTitle } from '@/platform/page'
import { storage } from '@/platform/storage'
import { sameId } from '@/utils/loose'
import { fetchOrders } from './fetchOrders'
import { refreshOrderRow } from './rowUpdates'
import { ALL_TAB, ORDER_TABS, searchFieldsOf, type OrderListMode } from './tabs'

/** The customer's orders of one mode and tab. Nothing loads before the first `select`, nor while `canLoad` is false. */
export function useOrderList(initialMode: OrderListMode, canLoad: () => boolean) {
  const mode = ref(initialMode)
  const tabIndex = ref(0)
  const searchText = ref('')
  const searchField = ref<OrderSearchField>('order_code')
  const tab = computed(() => ORDER_TABS[mode.value][tabIndex.value] ?? ALL_TAB)
  const searchFields = computed(() => searchFieldsOf(mode.value, tab.value))

  const pages = usePagedList(
    async ({ search, ...paging }) => {
      if (!canLoad()) return {}
      return { data: await fetchOrders({ mode: mode.value, tab: tab.value, search, field: searchField.value }, paging) }
    },
    {
      filter: () => ({ search: searchText.value }),
      // Only plain medicine orders are known by `order_id`; after-sale and civilian records go by
      // `id`.
      idOf: ({ kind, record }) => (kind === 'medicine' ? record.order_id : record.id),
      immediate: false,
      onReturn: 'load',
    },
  )

  function select(index: number, nextMode = mode.value) {
    mode.value = nextMode
    // A place that the mode has no tab for, such as 7 or NaN, falls back to the first tab.
    tabIndex.value = ORDER_TABS[nextMode][index] ? index : 0
    // Must follow the two assignments above, since the allowed fields depend on them.
    // `source_order_code`, for one, is dropped on leaving the medicine after-sale tab.
    if (!searchFields.value.includes(searchField.value)) searchField.value = 'order_code'
    setPageTitle(tab.value.label)
    return pages.reload()
  }

  function switchMode() {
    const next = mode.value === 'medicine' ? 'civilian' : 'medicine'
    storage.set('orderListMode', next)
    void select(0, next)
    toast(next === 'civilian' ? '已切换为民品订单' : '已切换为药品订单')
  }

  function search(field = searchField.value) {
    searchField.value = field
    void pages.reload()
  }

  useAppEvent('modifyOrder', (id, action) => {
    const row = pages.rows.find((row) => row.kind === 'medicine' && sameId(row.record.order_id, id))
    if (row?.kind !== 'medicine') return

    // After an update the order may no longer have the tab's status, so only the tab of all orders
    // keeps and refreshes it.
    const leavesList = action === 'delOrder' || (action === 'updateOrder' && tab.value !== ALL_TAB)
    return leavesList ? pages.remove(row) : refreshOrderRow(id, row.record)
  })

  return reactive({
    mode,
    tabIndex,
    tab,
    searchText,
    searchField,
    searchFields,
    pages,
    select,
    switchMode,
    search,
  })
}
