/*
 * Decides which buttons an order offers, from its state and the screen it was opened from.
 * `storeActions` starts with the pharmacy's own actions, if that screen shows them, and adds the
 * confirmations of the sales log.
 */
import type { MedicineOrderRecord } from '@/api/types/order'
import { DeliveryStatus, isAnyOf, OrderStatus } from '@/features/orders/medicineOrders/codes'

export const ACTION_LABELS = {
  cancel: '取消订单',
  confirmForCustomer: '代用户确认',
  confirm: '确认订单',
  ship: '确认发货',
  share: '分享',
}

export type StoreAction = keyof typeof ACTION_LABELS

/** The screen that an order was opened from. */
export interface OrderEntry {
  onlyShare: boolean
  /** The pharmacy's own buttons show. */
  handleRegion: boolean
  fromSalesLog: boolean
}

function pharmacyActions({ order_status, delivery_status }: MedicineOrderRecord): StoreAction[] {
  const { placed, awaitingPharmacy, accepted, awaitingPrescription, awaitingCustomer, underAudit } = OrderStatus
  if (order_status === awaitingPharmacy) return ['cancel', 'confirm']
  if (order_status === accepted && delivery_status === DeliveryStatus.packing) return ['cancel', 'ship']
  // `accepted` is listed again because the line above takes it only while packing; at other
  // delivery states up to shipped it can still be cancelled.
  const isOpen = isAnyOf(order_status, placed, accepted, awaitingPrescription, awaitingCustomer, underAudit)
  return isOpen && Number(delivery_status) <= DeliveryStatus.shipped ? ['cancel'] : []
}

export function storeActions(order: MedicineOrderRecord, entry: OrderEntry, mayReview: boolean): StoreAction[] {
  if (entry.onlyShare) return ['share']
  // A set, since both the pharmacy's actions and the sales log can add `confirm`.
  const actions = new Set(entry.handleRegion ? pharmacyActions(order) : [])
  if (entry.fromSalesLog && order.can_confirm_user_order) actions.add('confirmForCustomer')
  if (entry.fromSalesLog && mayReview && order.order_status === OrderStatus.awaitingPharmacy) actions.add('confirm')
  return [...actions]
}
