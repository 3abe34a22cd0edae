/*
 * Decides from an order's codes what the detail page says and offers. `orderActions` settles the
 * cases that overrule the rest, then `nextSteps` collects the buttons for the remaining ones.
 * `isEditable` underlies the confirm button, the remark and `isConfirmed`, so a change to it moves
 * all three.
 */
import type { MedicineOrderRecord } from '@/api/types/order'
import {
  AWAITING_PAYMENT,
  DeliveryStatus,
  isAnyOf,
  isUnpaidOnline,
  OrderStatus as Order,
  PayStatus as Pay,
} from '../codes'

export type OrderAction = 'cancel' | 'pay' | 'confirmAndPay' | 'confirm' | 'findDoctor' | 'review' | 'receive'

export const ACTION_LABELS: Record<OrderAction, string> = {
  cancel: '取消订单',
  pay: '支付订单',
  confirmAndPay: '支付订单',
  confirm: '确认订单',
  findDoctor: '问诊开方',
  review: '去评价',
  receive: '确认收货',
}

/**
 * Unpaid and paid have no entry, so the heading carries no hint for them.
 */
const PAYMENT_HINTS: Partial<Record<number, string>> = {
  [Pay.refunded]: '已退款',
  [Pay.partlyRefunded]: '已部分退款',
  [Pay.returned]: '退货',
  [Pay.depositPaid]: '已付意向金',
}

export const isClosed = ({ order_status }: MedicineOrderRecord) =>
  isAnyOf(order_status, Order.cancelled, Order.cancelledByPharmacy, Order.refunded, Order.completed)

export const isInAfterSale = ({ order_status }: MedicineOrderRecord) =>
  isAnyOf(order_status, Order.afterSaleApplied, Order.afterSaleApproved)

/** An order that staff placed, which the customer has yet to confirm and then pay online. */
const paysAfterConfirming = ({ order_status, pay_status, pay_method }: MedicineOrderRecord) =>
  pay_method !== 'cod' && pay_status === Pay.unpaid && order_status === Order.awaitingCustomer

export function statusHeading(order: MedicineOrderRecord) {
  const remark = PAYMENT_HINTS[order.pay_status ?? 0]
  if (paysAfterConfirming(order)) return { title: '订单待付款', remark }
  return { title: `订单${order.status}`, warning: order.after_sales_order_id ? '(售后中)' : '', remark }
}

/**
 * A placed order qualifies with any pay status, one awaiting the customer only with 1 or 6.
 */
const isEditable = ({ order_status, pay_status }: MedicineOrderRecord) =>
  order_status === Order.placed ||
  (order_status === Order.awaitingCustomer && isAnyOf(pay_status, Pay.unpaid, Pay.depositPaid))

/** Whether the customer has confirmed the order, which may still await the payment. */
export const isConfirmed = (order: MedicineOrderRecord) =>
  !isClosed(order) && (isUnpaidOnline(order) || !isEditable(order))

export const canChangeAddress = ({ order_status }: MedicineOrderRecord) =>
  isAnyOf(order_status, Order.placed, Order.awaitingPharmacy, Order.awaitingPrescription, Order.awaitingCustomer)

/**
 * Stricter than `isEditable`: with order 11 and pay 6, a deposit, the order can be confirmed but
 * its remark is fixed.
 */
export const canEditRemark = (order: MedicineOrderRecord) =>
  isEditable(order) && order.pay_status === Pay.unpaid && order.status !== AWAITING_PAYMENT

function nextSteps(order: MedicineOrderRecord): OrderAction[] {
  const { order_status, pay_status, delivery_status } = order
  // Comes before the delivery check, so order 10, pay 6, delivery 3 offers findDoctor and not
  // receive.
  if (order_status === Order.awaitingPrescription && pay_status === Pay.depositPaid) return ['findDoctor']
  if (order_status === Order.awaitingReview) return ['review']

  if (delivery_status === DeliveryStatus.shipped && !isInAfterSale(order)) return ['receive']

  const steps: OrderAction[] = []
  const isUnshipped = isAnyOf(delivery_status, DeliveryStatus.waiting, DeliveryStatus.packing)
  // Code 11 lies above accepted, 3, and so needs naming; a missing `order_status` becomes NaN and
  // gives no cancel button.
  const isUnaccepted = Number(order_status) < Order.accepted || order_status === Order.awaitingCustomer
  if (isUnshipped && isUnaccepted) steps.push('cancel')
  if (isEditable(order)) steps.push(paysAfterConfirming(order) ? 'confirmAndPay' : 'confirm')
  return steps
}

/** The main buttons, from left to right. */
export function orderActions(order: MedicineOrderRecord, { fromShare = false } = {}): OrderAction[] {
  // Must stay before the share check, which would take the pay button from whoever opens a shared
  // order.
  if (isUnpaidOnline(order)) return ['cancel', 'pay']
  if (fromShare || isClosed(order) || order.order_status === Order.underAudit) return []

  // `nextSteps` adds findDoctor only for a paid deposit, so the button cannot appear twice.
  const needsDoctor = order.order_status === Order.awaitingPrescription && order.pay_status === Pay.unpaid
  return needsDoctor ? ['findDoctor', ...nextSteps(order)] : nextSteps(order)
}
