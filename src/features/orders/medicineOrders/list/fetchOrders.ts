/*
 * Loads one page of the order list and tags each record with its kind, so that the list can tell
 * the record types apart. The filter's mode picks the medicine or the civilian loader, and in each
 * the after-sale tab has an endpoint of its own. Civilian after-sales are turned into order cards,
 * so both civilian sources give one record type.
 */
import type { PageParams } from '@/api/types/common'
import type { MedicineOrderRecord, OrderSearchField } from '@/api/types/order'
import { apiRequest } from '@/common/request'
import { asList } from '@/utils/loose'
import { afterSaleAsCard, type MallCardRecord } from '@/features/orders/consumerOrders/records'
import { AFTER_SALE_TAB, ALL_TAB, type OrderListMode, type OrderTab } from './tabs'

export type OrderRow =
  { kind: 'medicine' | 'medicineAfterSale'; record: MedicineOrderRecord } | { kind: 'civilian'; record: MallCardRecord }

export interface OrderFilter {
  mode: OrderListMode
  tab: OrderTab
  search: string
  field: OrderSearchField
}

async function medicineRows({ tab, search, field }: OrderFilter, paging: PageParams): Promise<OrderRow[]> {
  const params = { ...paging, search, search_field: field }
  // Compared by identity, so the tab must be the shared constant; a copy with the same status
  // would load ordinary orders.
  if (tab === AFTER_SALE_TAB) {
    const { data } = await apiRequest('getAfterSaleOrder', params)
    return asList(data).map((record) => ({ kind: 'medicineAfterSale', record }))
  }
  const { data } = await apiRequest('getOrder', { ...params, order_status: tab.status })
  return asList(data).map((record) => ({ kind: 'medicine', record }))
}

async function civilianRows({ tab, search }: OrderFilter, paging: PageParams): Promise<OrderRow[]> {
  // An empty search spreads to nothing, so the parameter is left out instead of being sent empty.
  const params = { ...paging, ...(search && { search }) }
  if (tab === AFTER_SALE_TAB) {
    const { data } = await apiRequest('getAfterSaleList', params)
    return asList(data).map((afterSale) => ({ kind: 'civilian', record: afterSaleAsCard(afterSale) }))
  }
  const { data } = await apiRequest('getMallOrderList', {
    ...params,
    ...(tab !== ALL_TAB && { order_status: tab.status }),
  })
  return asList(data).map((record) => ({ kind: 'civilian', record }))
}

export const fetchOrders = (filter: OrderFilter, paging: PageParams) =>
  filter.mode === 'civilian' ? civilianRows(filter, paging) : medicineRows(filter, paging)
