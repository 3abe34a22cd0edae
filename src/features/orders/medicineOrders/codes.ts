/*
 * Names the server's number codes and answers the yes-or-no questions that checkout and detail
 * page ask of an order. Records with missing fields are accepted: the answer is then false, except
 * from `hasDelivery`, which holds unless a code speaks against it.
 */
import type { MedicineOrderRecord } from '@/api/types/order'

/** `order_status` of a medicine order. The server sends the text to show beside the code. */
export const OrderStatus = {
  placed: 1,
  awaitingPharmacy: 2,
  accepted: 3,
  cancelled: 4,
  cancelledByPharmacy: 5,
  refunded: 6,
  awaitingReview: 7,
  completed: 8,
  awaitingPrescription: 10,
  awaitingCustomer: 11,
  underAudit: 12,
  afterSaleApplied: 14,
  afterSaleApproved: 15,
} as const

export const PayStatus = { unpaid: 1, paid: 2, refunded: 3, partlyRefunded: 4, returned: 5, depositPaid: 6 } as const

export const DeliveryStatus = { waiting: 1, packing: 2, shipped: 3, received: 4 } as const

/**
 * Compared with the server's status text, because an order with codes 1 and 1 but the text 待确认 is
 * still to be confirmed.
 */
export const AWAITING_PAYMENT = '待付款'

export const isAnyOf = (code: number | undefined, ...codes: number[]) => code !== undefined && codes.includes(code)

/**
 * An amount of "0.00" or a missing one is not above 0, so nothing is due online.
 */
export const isUnpaidOnline = (order: MedicineOrderRecord) =>
  order.order_status === OrderStatus.placed &&
  order.pay_status === PayStatus.unpaid &&
  Number(order.online_pay_amount) > 0 &&
  order.status === AWAITING_PAYMENT

/**
 * Codes 3 and 4 pass; a missing code becomes NaN and fails.
 */
export const hasLeftPharmacy = (order: MedicineOrderRecord) => Number(order.delivery_status) >= DeliveryStatus.shipped

export const wasReceived = (order: MedicineOrderRecord) => order.delivery_status === DeliveryStatus.received

const isCancelled = ({ order_status }: MedicineOrderRecord) =>
  isAnyOf(order_status, OrderStatus.cancelled, OrderStatus.cancelledByPharmacy)

export const hasDelivery = (order: MedicineOrderRecord) =>
  !isCancelled(order) && order.order_status !== OrderStatus.awaitingPrescription
