/*
 * Lets the staff of a pharmacy list, read, confirm, ship and cancel its medicine orders. A change
 * first loads the order through `staffOrder`, which checks the right, then tests whether the
 * order's state allows the step, and only then writes. Confirming takes an order from
 * `awaitingPharmacy` to `accepted`; shipping asks `awaitsShipping` instead of a status of its own.
 * The customer is notified after confirming, shipping and cancelling.
 */
import type { ShipRequest } from '@/api/types/backOffice'
import { DeliveryStatus, isAnyOf, OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { asList, sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { paged, refuse } from '../../core/answers'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { defineState } from '../../core/state'
import { sendOrderNotice } from '../../seed/account/notices'
import { users, type User } from '../../seed/account/users'
import { awaitsShipping, isUnderWay, medicineOrders, type MedicineOrder } from '../../seed/orders/medicineOrders'
import { pharmacies } from '../../seed/pharmacy/pharmacies'
import { dispatchOrder } from '../orders/medicineOrderControls'
import { acceptForCustomer, isOver, listedOrderRecord, visibleOrder } from '../orders/medicineOrders'

/**
 * The keys are the values that a request may give as `order_status`; getStoreOrder refuses others.
 */
const FILTERS: Record<string, (order: MedicineOrder) => boolean> = {
  all: () => true,
  wait_confirm: (order) => order.order_status === OrderStatus.awaitingPharmacy,
  wait_deliver: awaitsShipping,
  send: isUnderWay,
  // An order that awaits its review counts as finished here, whereas the sales desk lists it
  // apart.
  finish: (order) => isAnyOf(order.order_status, OrderStatus.awaitingReview, OrderStatus.completed),
  customer_cancel: (order) => order.order_status === OrderStatus.cancelled,
  merchant_cancel: (order) => order.order_status === OrderStatus.cancelledByPharmacy,
  platform_cancel: (order) => order.order_status === OrderStatus.refunded,
}

/**
 * The flag does not change how an order is confirmed; `confirm` only reports it in its answer.
 */
const erp = defineState(() => ({ hasSync: false }))

export const setErpSync = control(
  'pharmacy/set-erp-sync',
  'Hand the orders that a pharmacy confirms on to its ERP system, or stop doing so',
  { hasSync: ask('Handed on', true) },
  ({ hasSync }: { hasSync: boolean }) => void (erp().hasSync = hasSync),
)

/** Newest first. */
export function ordersOfPharmacy(pharmacyId: unknown, staff: User) {
  requireStaffOf(staff, pharmacyId)
  const own = medicineOrders().rows.filter((order) => sameId(order.pharmacy_id, pharmacyId))
  // Sorting is stable, so the reversal decides between equal times: of two orders with the same
  // `order_time`, the one stored later comes first. `own` is a new array, and the stored order is
  // not disturbed.
  return own.reverse().sort((a, b) => b.order_time.localeCompare(a.order_time))
}

/**
 * The caller names only an order, so it has to be loaded first to learn for which pharmacy the
 * staff right is needed.
 */
function staffOrder(id: unknown, staff: User) {
  const order = medicineOrders().get(id)
  requireStaffOf(staff, order.pharmacy_id)
  return order
}

on('getStoreOrder', ({ params, user }) => {
  const passes = FILTERS[params.order_status] ?? refuse('订单状态有误')
  // A line without a title is searched by the name of its medicine.
  const names = ({ items }: MedicineOrder) => asList(items).map((line) => line.title ?? line.medicine?.medicine_name)
  const rows = ordersOfPharmacy(params.pharmacy_id, user).filter(
    (order) => passes(order) && matches(params.search, ...names(order)),
  )
  return paged(rows.map(listedOrderRecord), params)
})

on('getStoreDetail', ({ params, user }) => {
  const order = visibleOrder(params.id, user)
  // An order may have no address; the four fields are then undefined. The name also stands in for
  // a customer who has no nickname.
  const { name, phone, region, address } = order.address ?? {}
  return {
    ...listedOrderRecord(order),
    name,
    phone,
    region,
    address,
    customer: { name: users().find(order.user_id)?.nick_name ?? name },
    marketing_manager: order.manage,
    cash_on_delivery: Number(order.cash_on_delivery_amount) > 0,
    can_confirm_user_order: order.order_status === OrderStatus.awaitingCustomer,
  }
})

/**
 * Order status and delivery status move together, to accepted and packing. The answer is a copy,
 * so the shared ERP state is not handed out.
 */
function confirm(order: MedicineOrder) {
  if (order.order_status !== OrderStatus.awaitingPharmacy) refuse('订单不在待确认状态')
  order.order_status = OrderStatus.accepted
  order.delivery_status = DeliveryStatus.packing
  sendOrderNotice(order.user_id, order, 'merchant_confirm')
  return { ...erp() }
}

/**
 * With `sf` no company or number is passed on, but the pharmacy must have the service enabled and
 * a weight must be given; the weight is only checked for being there. Other methods need both
 * company and number. All checks come before `dispatchOrder`, so a refusal leaves the order as it
 * was.
 */
function ship(order: MedicineOrder, { method, express_company, express_number, weight_volumes }: Partial<ShipRequest>) {
  if (!awaitsShipping(order)) refuse('订单不在待发货状态')
  if (method === 'sf') {
    if (!pharmacies().get(order.pharmacy_id).setting?.has_sf_express) refuse('药店未开通一键发货')
    if (!weight_volumes?.length) refuse('缺少重量')
    dispatchOrder(order)
  } else {
    if (!express_company || !express_number) refuse('缺少快递信息')
    dispatchOrder(order, express_company, express_number)
  }
  sendOrderNotice(order.user_id, order, 'shipped')
  return {}
}

on('editStoreOrderState', ({ params, user }) => {
  const order = staffOrder(params.id, user)
  // One call serves two steps: a request with a `method` ships the order, one without confirms it.
  return params.method ? ship(order, params) : confirm(order)
})

on('replaceUserConfirm', ({ params, user }) => {
  const order = staffOrder(params.id, user)
  if (order.order_status !== OrderStatus.awaitingCustomer) refuse('订单已确认')
  acceptForCustomer(order)
})

on('cancelStoreOrder2', ({ params, user }) => {
  const order = staffOrder(params.id, user)
  // Received goods rule out a cancellation even if `isOver` does not yet count the order as over.
  if (isOver(order) || order.delivery_status === DeliveryStatus.received) refuse('订单已不能取消')
  order.order_status = OrderStatus.cancelledByPharmacy
  order.cancel_reason = params.cancel_reason
  // An unpaid order stays unpaid, since there is nothing to give back; with any other pay status
  // it becomes refunded.
  if (order.pay_status !== PayStatus.unpaid) order.pay_status = PayStatus.refunded
  sendOrderNotice(order.user_id, order, 'merchant_cancel')
})
