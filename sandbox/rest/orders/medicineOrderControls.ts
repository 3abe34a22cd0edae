/*
 * Prices medicine orders at checkout and moves them through payment, the pharmacy's turn, shipping
 * and delivery. The controls offer the orders that fit their step, and their handlers load the
 * chosen order and test its status again before they change it. Payment leads to the pharmacy or
 * to a wait for the prescription; shipping writes the first stops of the parcel's route and
 * delivery adds the rest. The pay method set by one control is shared state that checkout reads
 * for lines that are not a package.
 */
import type { Id } from '@/api/types/common'
import type { MedicinePayMethod, QuoteLine } from '@/api/types/order'
import { DeliveryStatus, isAnyOf, OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { preciseCalc } from '@/utils/money'
import { hasAnyRole } from '@/utils/roles'
import { refuse } from '../../core/answers'
import { control, oneOf } from '../../core/controls'
import { defineState } from '../../core/state'
import { sendOrderNotice } from '../../seed/account/notices'
import { users } from '../../seed/account/users'
import { recipes } from '../../seed/health/recipes'
import {
  isUnderWay,
  medicineOrders,
  numberOf,
  PARCEL_ROUTE,
  type MedicineOrder,
} from '../../seed/orders/medicineOrders'
import { priceOrder } from '../../seed/orders/orderPricing'
import { packages } from '../../seed/shop/packages'
import { now } from '../../seed/time'

/**
 * Read at each pricing, so a change affects later checkouts and not the amounts already worked
 * out.
 */
const orderTerms = defineState(() => ({ payMethod: 'online' as MedicinePayMethod }))

/** The orders that `fit`, the newest first. */
export const aMedicineOrder = (fits: (order: MedicineOrder) => boolean, whenNone = 'No order is in that state.') =>
  oneOf(
    'Order',
    () =>
      medicineOrders()
        .rows.filter(fits)
        .sort((a, b) => b.id - a.id)
        .map(({ id, order_time, address, items }) => {
          // The label names the first item alone, by its own title or else by its medicine.
          const goods = items?.[0]?.title ?? items?.[0]?.medicine?.medicine_name
          return [id, `${address?.name}: ${goods} (${numberOf(id, order_time)})`]
        }),
    whenNone,
  )

export const setPayMethod = control(
  'orders/set-pay-method',
  'Choose how new orders of single medicines are paid; a package has its own terms',
  {
    payMethod: oneOf<MedicinePayMethod>('Paid', () => [
      ['deposit', 'by a deposit, the rest on delivery'],
      ['intention_deposit', 'by a deposit before the prescription'],
      ['cod', 'on delivery'],
      ['online', 'online, in full'],
    ]),
  },
  ({ payMethod }: { payMethod: MedicinePayMethod }) => void (orderTerms().payMethod = payMethod),
)

/** Prices a customer's own order. A package is paid as its pharmacy has laid down, with a deposit for each one bought. */
export function priceAtCheckout(lines: QuoteLine[], inLiveRoom = false) {
  // The first line decides for all: if it is a package, the whole list is priced on that package's
  // terms.
  const [first] = lines
  const set = packages().find(first?.quote_id)
  if (!first || !set) return priceOrder(lines, orderTerms().payMethod, { inLiveRoom })
  // A product link sells one package, whatever count the app sends.
  const deposit = preciseCalc(set.deposit, set.sharer_id ? 1 : first.num, '*')
  // With a deposit of 20 and a count of 3, the deposit is 60, or 20 if the package has a
  // `sharer_id`.
  return priceOrder(lines, set.pay_method, { inLiveRoom, deposit })
}

/** The order waits for the pharmacy's confirmation, and those who run the store hear of it. */
export function handToPharmacy(order: MedicineOrder) {
  order.order_status = OrderStatus.awaitingPharmacy
  // Roles are looked up under the order's pharmacy, so a role held at another one brings no
  // notice.
  const staff = users().rows.filter((user) =>
    hasAnyRole(user.rolesByPharmacy[order.pharmacy_id], ['shop', 'pharmacy_admin']),
  )
  for (const { id } of staff) sendOrderNotice(id, order, 'wait_merchant_confirm')
}

/**
 * The payment opened by `payOrder` ends here too and passes the whole order, of which just the
 * `id` is read.
 */
export const markOrderPaid = control(
  'orders/pay-order',
  'Mark a medicine order as paid',
  { id: aMedicineOrder((order) => order.order_status === OrderStatus.placed) },
  ({ id }: { id: Id }) => {
    const order = medicineOrders().get(id)
    // The picker's filter does not bind other callers. This test stops a second payment, since the
    // first has moved the order on.
    if (order.order_status !== OrderStatus.placed) refuse('订单不在待付款状态')
    // Each method but `online` leaves something to pay later, so it counts as a deposit here.
    order.pay_status = order.pay_method === 'online' ? PayStatus.paid : PayStatus.depositPaid
    // An intention deposit is paid before the doctor has prescribed.
    if (recipes().find(order.recipe_id)?.status === 'pending') order.order_status = OrderStatus.awaitingPrescription
    else handToPharmacy(order)
  },
)

const traceAt = ([logistics_status, desc]: readonly [string, string]) => ({ logistics_status, desc, time: now() })

/**
 * The defaults are worked out anew at each call, so the parcel number follows the clock.
 */
export function dispatchOrder(order: MedicineOrder, express_company = '顺丰速运', express_number = `SF${Date.now()}`) {
  // The traces are replaced, not extended. They start with two stops, and `deliverOrder` continues
  // from their length.
  Object.assign(order, { express_company, express_number, traces: PARCEL_ROUTE.slice(0, 2).map(traceAt) })
  // Shipping also accepts an order that still waits for the pharmacy.
  order.order_status = OrderStatus.accepted
  order.delivery_status = DeliveryStatus.shipped
}

/**
 * The comparison relies on the delivery codes rising in the order of the journey, with those
 * before shipping below `shipped`.
 */
const isReadyToShip = ({ order_status, delivery_status }: MedicineOrder) =>
  isAnyOf(order_status, OrderStatus.accepted, OrderStatus.awaitingPharmacy) && delivery_status < DeliveryStatus.shipped

export const shipOrder = control(
  'orders/ship-order',
  'Ship a medicine order',
  { id: aMedicineOrder(isReadyToShip) },
  ({ id }: { id: Id }) => {
    const order = medicineOrders().get(id)
    if (!isReadyToShip(order)) refuse('订单不在待发货状态')
    dispatchOrder(order)
  },
)

export const deliverOrder = control(
  'orders/deliver-order',
  'Hand a shipped medicine order to the customer, who then confirms the receipt',
  { id: aMedicineOrder(isUnderWay) },
  ({ id }: { id: Id }) => {
    const order = medicineOrders().get(id)
    if (!isUnderWay(order)) refuse('订单不在运输中')
    // Adds just the stops still missing: after two traces it starts at the third, and a repeated
    // call adds nothing. The order's status stays, because the customer's `takeOverOrder` ends the
    // journey. Without traces the whole expression is skipped.
    order.traces?.push(...PARCEL_ROUTE.slice(order.traces.length).map(traceAt))
  },
)
