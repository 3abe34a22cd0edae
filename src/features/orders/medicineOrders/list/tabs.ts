/*
 * Defines the tabs of both order lists and the fields by which each can be searched. The two modes
 * use different status words even where the labels agree, so a tab has meaning only together with
 * its mode. `ALL_TAB` and `AFTER_SALE_TAB` are shared objects that other code compares by
 * identity.
 */
import type { OrderSearchField } from '@/api/types/order'

export type OrderListMode = 'medicine' | 'civilian'

export interface OrderTab {
  label: string
  status: string
}

export const ALL_TAB: OrderTab = { label: '全部', status: 'all' }
export const AFTER_SALE_TAB: OrderTab = { label: '售后', status: 'after_sale' }

/** Other pages name a tab by its place, so the order is fixed. */
export const ORDER_TABS: Record<OrderListMode, OrderTab[]> = {
  medicine: [
    ALL_TAB,
    { label: '待付款', status: 'wait_pay' },
    { label: '待确认', status: 'wait_confirm' },
    { label: '待发货', status: 'wait_deliver' },
    { label: '待收货', status: 'wait_receive' },
    AFTER_SALE_TAB,
    { label: '待评价', status: 'wait_comment' },
  ],
  civilian: [
    ALL_TAB,
    { label: '待付款', status: 'pending_payment' },
    { label: '待发货', status: 'pending_shipment' },
    { label: '待收货', status: 'shipped' },
    { label: '待自提', status: 'pending_pickup' },
    { label: '已完成', status: 'completed' },
    AFTER_SALE_TAB,
  ],
}

export const SEARCH_LABELS: Record<OrderSearchField, string> = {
  order_code: '订单号',
  pharmacy_name: '药店名称',
  source_order_code: '原订单编号',
}

/**
 * Only after-sales of medicine orders can be searched by the original order's code, so a change of
 * tab can make the chosen field invalid.
 */
export function searchFieldsOf(mode: OrderListMode, tab: OrderTab): OrderSearchField[] {
  if (mode === 'civilian') return ['order_code']
  return tab === AFTER_SALE_TAB ? ['order_code', 'pharmacy_name', 'source_order_code'] : ['order_code', 'pharmacy_name']
}
