/*
 * Answers the app's requests about medicine orders, from the checkout preview to the review and
 * the deletion. A new order is priced, stored as placed and then confirmed, which leaves it
 * waiting for an online payment or hands it to the pharmacy. Handlers fetch a single order through
 * `ownOrder` where the buyer alone may act, or through `visibleOrder` where the pharmacy's staff
 * may too, and those that change it test its status before they write. Answers are built from
 * records derived from the stored rows, not from the rows themselves.
 */
import type { MedicineOrderRecord, OrderConfirmation, OrderSearchField, QuoteLine } from '@/api/types/order'
import { DeliveryStatus, isAnyOf, OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { asList, asNumber } from '@/utils/loose'
import { worksFor } from '../../core/access'
import { notFound, paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { addressesOf } from '../../seed/account/addresses'
import {
  isUnderWay,
  medicineAfterSaleRecord,
  medicineAfterSales,
  medicineOrderRecord,
  medicineOrders,
  numberOf,
  refundReasons,
  type MedicineOrder,
} from '../../seed/orders/medicineOrders'
import { openPayment } from '../../seed/orders/payments'
import { pharmacies } from '../../seed/pharmacy/pharmacies'
import { recipes } from '../../seed/health/recipes'
import { packages } from '../../seed/shop/packages'
import { now } from '../../seed/time'
import type { User } from '../../seed/account/users'
import { isOnBehalf, placeOnBehalf } from '../archives/onBehalf'
import { handToPharmacy, markOrderPaid, priceAtCheckout } from './medicineOrderControls'

const { placed, awaitingPharmacy, accepted, awaitingReview, awaitingPrescription, awaitingCustomer } = OrderStatus

// Written out: by the app's own rules the server would agree with a wrong one, and no journey would fail.
const canBeSentElsewhere = ({ order_status }: MedicineOrder) =>
  isAnyOf(order_status, placed, awaitingPharmacy, awaitingPrescription, awaitingCustomer)

/**
 * Decides whether the buyer may delete an order. One that awaits its review is not over yet;
 * `evalOrder` completes it.
 */
export const isOver = ({ order_status }: MedicineOrder) =>
  isAnyOf(
    order_status,
    OrderStatus.cancelled,
    OrderStatus.cancelledByPharmacy,
    OrderStatus.refunded,
    OrderStatus.completed,
  )

/**
 * The keys are the values the app sends as `order_status`; `getOrder` refuses a value that has no
 * entry.
 */
const TABS: Record<string, (order: MedicineOrder) => boolean> = {
  all: () => true,
  wait_pay: (order) => order.order_status === placed,
  wait_confirm: (order) => isAnyOf(order.order_status, awaitingCustomer, awaitingPrescription),
  // A shipped order keeps the status `accepted`, so the delivery status is what takes it out of
  // this tab.
  wait_deliver: ({ order_status, delivery_status }) =>
    isAnyOf(order_status, awaitingPharmacy, accepted) && delivery_status < DeliveryStatus.shipped,
  wait_receive: isUnderWay,
  wait_comment: (order) => order.order_status === awaitingReview,
}

/** Called with each new order and what the app sent for it, so that other areas can tidy up, such as the purchase list. */
export const orderPlacedListeners: ((order: MedicineOrder, sent: Pick<OrderConfirmation, 'cart_ids'>) => void)[] = []

/**
 * Another user's order is answered as not found, not as forbidden.
 */
export function ownOrder(id: unknown, user: User) {
  const order = medicineOrders().get(id)
  return order.user_id === user.id ? order : notFound('订单不存在')
}

/** The buyer and the staff of the selling pharmacy may look at an order. */
export function visibleOrder(id: unknown, user: User) {
  const order = medicineOrders().get(id)
  // Whoever does not work for the pharmacy falls through to the buyer's check, which also gives
  // the refusal.
  return worksFor(user, order.pharmacy_id) ? order : ownOrder(id, user)
}

/**
 * It reads records, in which the order code is filled in, so callers map their rows before they
 * filter.
 */
const foundBy = (params: { search?: string; search_field?: OrderSearchField }) => (row: MedicineOrderRecord) =>
  matches(params.search, row[params.search_field ?? 'order_code'])

/**
 * The preview and the stored order are both priced here, from the lines alone, so amounts sent by
 * the app have no effect on them.
 */
const price = (params: { medicines?: QuoteLine[]; live_id?: unknown }) =>
  priceAtCheckout(asList(params.medicines), Boolean(params.live_id))

/** What follows the customer's confirmation: the payment if one is due online, else the pharmacy's turn. */
export function acceptForCustomer(order: MedicineOrder) {
  // An unpaid order with 20 due online goes to `placed`; with 0 due, or with its deposit already
  // paid, it goes straight to the pharmacy.
  const owesOnline = order.pay_status === PayStatus.unpaid && Number(order.online_pay_amount) > 0
  if (owesOnline) order.order_status = placed
  else handToPharmacy(order)
}

function confirmOrder(order: MedicineOrder, { address, remark }: Pick<OrderConfirmation, 'address' | 'remark'>) {
  // An order just inserted is `placed` and passes, and so does one still unpaid. Once the pharmacy
  // has its turn, a repeat is refused before address and remark are overwritten.
  if (!isAnyOf(order.order_status, placed, awaitingCustomer)) refuse('订单已确认')
  Object.assign(order, { address, remark })
  acceptForCustomer(order)
  return medicineOrderRecord(order)
}

// Stores nothing in spite of its name: the answer is a priced preview, and `editOrder` makes the
// order.
on('createOrder', ({ params, user }) => {
  const priced = price(params)
  // The order fields at the end are added just when the first item is a package with a
  // `sharer_id`; otherwise a falsy value is spread, which adds nothing.
  return {
    ...priced,
    pharmacy_name: pharmacies().get(priced.pharmacy_id).name,
    address: addressesOf(user.id).find((address) => address.is_default) ?? null,
    recipe_id: params.recipe_id,
    recipe_status: recipes().find(params.recipe_id)?.status ?? ('' as const),
    remark: '',
    ...(packages().find(priced.items[0]?.id)?.sharer_id && {
      order_status: placed,
      pay_status: PayStatus.unpaid,
      order_time: now(),
      account: user.phone,
    }),
  }
})

// The order of the branches matters: the address is required in each case, then come orders placed
// on behalf of someone, then the confirmation of an existing order, and what is left is a new
// order.
on('editOrder', ({ params, user }) => {
  if (!params.address?.address) refuse('请选择收货地址')
  if (isOnBehalf(params)) return placeOnBehalf(params, user)
  if (params.order_id) return confirmOrder(ownOrder(params.order_id, user), params)
  // Tested for new orders alone; an existing order has taken the branch above, whatever its
  // prescription's status.
  if (params.recipe_id && recipes().get(params.recipe_id).status !== 'approved') refuse('处方尚未通过审核')

  const order = medicineOrders().insert({
    ...price(params),
    user_id: user.id,
    recipe_id: params.recipe_id,
    order_time: now(),
    order_status: placed,
    pay_status: PayStatus.unpaid,
    delivery_status: DeliveryStatus.waiting,
  })
  // Listeners run while the order is still `placed` and before the address and remark sent are
  // written to it.
  orderPlacedListeners.forEach((listener) => listener(order, params))
  return confirmOrder(order, params)
})

on('c_confirmOrder', ({ params, user }) => confirmOrder(ownOrder(params.id, user), params))

on('payOrder', ({ params, user }) => {
  const order = visibleOrder(params.id, user)
  if (order.order_status !== placed) refuse('订单不在待付款状态')
  // The name and the code come from the record, which derives them from the order.
  const { pharmacy_name, order_code, online_pay_amount } = medicineOrderRecord(order)
  const bill = {
    party: pharmacy_name,
    amount: `¥${Number(online_pay_amount).toFixed(2)}`,
    subject: `药品订单 ${order_code}`,
  }
  // Opening the payment changes nothing on the order. The callback marks it paid and tests the
  // status again, as the order may have been cancelled in the meantime.
  return { wechat: openPayment(bill, () => markOrderPaid(order)) }
})

/** Order cards show `total_price` alone, and the store's pages the freight beside `amount`, so it includes the freight there. */
export function listedOrderRecord(order: MedicineOrder) {
  // The two amounts trade places: a record with `amount` 110 and `total_price` 100 is listed with
  // `amount` 100 and `total_price` 110. `getOrderDetail` answers them unswapped.
  const { amount, total_price, ...record } = medicineOrderRecord(order)
  return { ...record, amount: total_price, total_price: amount }
}

on('getOrder', ({ params, user }) => {
  const inTab = TABS[params.order_status] ?? refuse('订单状态有误')
  const own = medicineOrders().rows.filter((order) => order.user_id === user.id && !order.isDeleted && inTab(order))
  // The search comes before the paging, so pages are cut from the matches alone. `reverse` works
  // in place, but on the array `filter` has just made, so the stored rows keep their order.
  return paged(own.map(listedOrderRecord).filter(foundBy(params)).reverse(), params)
})

on('getAfterSaleOrder', ({ params, user }) => {
  // After-sales carry no user of their own, so the buyer is read from the order. This is one
  // reason why deleted orders have to stay in the table.
  const own = medicineAfterSales().rows.filter((row) => medicineOrders().get(row.order_id).user_id === user.id)
  return paged(own.map(medicineAfterSaleRecord).filter(foundBy(params)).reverse(), params)
})

on('getOrderDetail', ({ params, user }) => medicineOrderRecord(visibleOrder(params.id, user)))

on('getOrderDetailByCode', ({ params, user }) => {
  // The code is not looked up as a stored field but worked out from `id` and `order_time` for each
  // row, as it is for display.
  const order = medicineOrders().rows.find(({ id, order_time }) => numberOf(id, order_time) === params.code)
  return medicineOrderRecord(visibleOrder(order?.id, user))
})

// `id` is split off so that it does not end up in the address. Fields that are not sent keep their
// value: a request with a new name alone leaves the street as it was.
on('editOrderAddress', ({ params: { id, ...address }, user }) => {
  const order = ownOrder(id, user)
  if (!canBeSentElsewhere(order)) refuse('订单已不能修改地址')
  order.address = { ...order.address, ...address }
})

on('cancelOrder', ({ params, user }) => {
  const order = visibleOrder(params.id, user)
  // An accepted order can't be cancelled any more, nor can one that awaits its prescription,
  // although the latter may still change its address.
  if (!isAnyOf(order.order_status, placed, awaitingPharmacy, awaitingCustomer)) refuse('订单已不能取消')
  order.order_status = OrderStatus.cancelled
  order.cancel_reason = params.cancel_reason
  // A deposit counts as paid here and is refunded too, while an unpaid order stays unpaid.
  if (order.pay_status !== PayStatus.unpaid) order.pay_status = PayStatus.refunded
})

on('delOrder', ({ params, user }) => {
  const order = ownOrder(params.id, user)
  if (!isOver(order)) refuse('订单尚未结束')
  // The row is just flagged, which hides it from `getOrder`; its after-sales can still find it.
  order.isDeleted = true
})

on('takeOverOrder', ({ params, user }) => {
  const order = ownOrder(params.id, user)
  if (!isUnderWay(order)) refuse('订单不在待收货状态')
  // Receipt also settles what was to be paid on delivery, so an order with a deposit becomes fully
  // paid.
  Object.assign(order, {
    order_status: awaitingReview,
    delivery_status: DeliveryStatus.received,
    pay_status: PayStatus.paid,
  })
})

on('evalOrder', ({ params, user }) => {
  const order = ownOrder(params.id, user)
  if (order.order_status !== awaitingReview) refuse('订单不在待评价状态')
  order.order_status = OrderStatus.completed
  order.review = { rating: asNumber(params.rating), comment: params.comment }
})

on('getExpressDetail', ({ params, user }) => {
  const { express_company, express_number, traces = [] } = visibleOrder(params.order_id, user)
  // The last stop alone decides the text: `SIGN` means signed for, any other stop means on its
  // way, and without traces the description stays undefined.
  const lastStop = traces.at(-1)?.logistics_status
  return {
    logistics_status_desc: lastStop === 'SIGN' ? '包裹已签收' : lastStop && '包裹正在路上',
    logistics_company_name: express_company,
    mail_no: express_number,
    traces,
  }
})

on('getRefundReason', () => refundReasons)
