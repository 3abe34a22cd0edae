/*
 * Holds the state changes of consumer-product orders that both the sandbox controls and the app's
 * requests need. They go through moveMallOrder, which checks the current status and logs a remark.
 * Payment leads either to shipping or to pickup at the store, and a pickup ends with a handover
 * that leaves a write-off record. The bill routes let a payment page read the amount and then
 * confirm it through the same control.
 */
import type { Id } from '@/api/types/common'
import type { MallOrderStatus } from '@/api/types/mallOrder'
import { formatPriceYuan } from '@/utils/money'
import { refuse } from '../../core/answers'
import { control, oneOf } from '../../core/controls'
import { web } from '../../core/web'
import type { Bill } from '../../device/bills'
import { mallOrderRecord, mallOrders, type MallOrder } from '../../seed/orders/mallOrders'
import { writeOffOf, writeOffRecords, type VerifyMethod } from '../../seed/pharmacy/writeOffRecords'
import { now } from '../../seed/time'

/**
 * Callers name the states they accept; from any other the order is refused and left unchanged. The
 * log is replaced by a longer copy, which also covers orders that have none yet.
 */
export function moveMallOrder(order: MallOrder, from: MallOrderStatus[], to: MallOrderStatus, remark: string) {
  if (!from.includes(order.order_status)) refuse('订单状态已变化')
  order.order_status = to
  order.status_logs = [...(order.status_logs ?? []), { remark }]
}

/** Refuses a verification, which leaves its record as a successful one does. */
export function refuseHandOver(order: MallOrder, method: VerifyMethod, reason: string): never {
  // The record has to be written first, since refuse ends the request.
  writeOffRecords().insert(writeOffOf(order, method, now(), reason))
  refuse(reason)
}

export function handOverMallOrder(order: MallOrder, staff: { nick_name: string }, method: VerifyMethod) {
  // Checked here rather than left to moveMallOrder, so that the failed attempt is recorded too and
  // no success record is written for it.
  if (order.order_status !== 'pending_pickup') refuseHandOver(order, method, '订单不在待自提状态')
  writeOffRecords().insert(writeOffOf(order, method, now()))
  moveMallOrder(order, ['pending_pickup'], 'pending_evaluation', '已到店取货')
  order.pickup_status = 'verified'
  order.verifier_name = staff.nick_name
}

export function billOf(order: MallOrder): Bill {
  const { pharmacy_name, order_code, paid_amount } = mallOrderRecord(order)
  return { party: pharmacy_name, amount: formatPriceYuan(paid_amount), subject: `商品订单 ${order_code}` }
}

// The stand-in for the mini program shows the bill and takes the payment.
web.get('/sandbox/mall-bills/:id', (context) => context.json(billOf(mallOrders().get(context.req.param('id')))))

web.post('/sandbox/mall-bills/:id', (context) => {
  // The path parameters form an object with an id, just what the control takes. If the order is no
  // longer awaiting payment the control refuses, and the 204 is not reached.
  markMallOrderPaid(context.req.param())
  return context.body(null, 204)
})

export const mallOrderInWords = (order: MallOrder) =>
  `${order.items[0]?.product_name} (${mallOrderRecord(order).order_code})`

/**
 * The choices sit in a function, so they are read from the orders when asked for. Sorting works on
 * the filtered copy and puts the highest id first.
 */
const aMallOrder = (status: MallOrderStatus) =>
  oneOf(
    'Order',
    () =>
      mallOrders()
        .rows.filter(({ order_status }) => order_status === status)
        .sort((a, b) => b.id - a.id)
        .map((order) => [order.id, mallOrderInWords(order)]),
    'No order is in that state.',
  )

/** Four digits that look random and differ between orders. */
const pickupCodeOf = (id: number) => String((id * 7919) % 10_000).padStart(4, '0')

export const markMallOrderPaid = control(
  'orders/pay-mall-order',
  'Mark a consumer-product order as paid',
  { id: aMallOrder('pending_payment') },
  ({ id }: { id: Id }) => {
    // Only the id is read from the argument, so a whole order can be passed in as well.
    const order = mallOrders().get(id)
    if (order.delivery_by !== 'self_pickup') {
      return moveMallOrder(order, ['pending_payment'], 'pending_shipment', '支付成功，商家正在备货')
    }
    // Moving first means an order that was already paid is refused before its pickup state is
    // reset.
    moveMallOrder(order, ['pending_payment'], 'pending_pickup', '支付成功，请到门店取货')
    // The padding keeps short results at four digits: order 24 gives 190056, whose last four
    // digits are 0056.
    order.pickup_code = pickupCodeOf(order.id)
    order.pickup_status = 'pending_notify'
    order.notified_pickup = 0
  },
)

export const shipMallOrder = control(
  'orders/ship-mall-order',
  'Ship a consumer-product order',
  { id: aMallOrder('pending_shipment') },
  ({ id }: { id: Id }) => {
    const order = mallOrders().get(id)
    // Once shipped, a second attempt is refused here, so the shipment and its number are not
    // replaced.
    moveMallOrder(order, ['pending_shipment'], 'shipped', '包裹已交给快递公司')
    order.shipments = [{ id: order.id, express_company: '顺丰速运', express_number: `SF${Date.now()}` }]
  },
)
