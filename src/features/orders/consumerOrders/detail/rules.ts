/*
 * Decides what the order detail offers to whom. The three audiences differ in a small table of
 * switches, and the functions combine it with the order's status and delivery method. The result
 * is at most one action for the bar, and the list of facts on delivery and payment.
 */
import type { MallOrderView } from './view'

/** Who looks at the order: its buyer, staff in the pickup list, or staff at the verification desk. */
export type Audience = 'customer' | 'staff' | 'desk'

export type OrderBar = 'pay' | 'receive' | 'review' | 'cancel'

export const MISSING_ORDER = '订单信息异常'
export const ORDER_NOT_LOADED = '获取订单详情失败'

/**
 * The satisfies clause demands an entry for each audience but keeps the exact keys, so a misspelt
 * switch does not compile.
 */
const RULES = {
  customer: { receivesPickups: false, reviews: true, showsStoreAddress: true },
  staff: { receivesPickups: false, reviews: false, showsStoreAddress: true },
  desk: { receivesPickups: true, reviews: true, showsStoreAddress: false },
} satisfies Record<Audience, Record<string, boolean>>

const RECEIVABLE = ['partial_shipped', 'shipped', 'pending_verification']
const CANCELLABLE = ['pending_payment', 'pending_confirm']

export const isDelivered = (order: MallOrderView) => order.deliveryBy === 'dropshipping'

/**
 * The order of the checks matters: pending_payment is also cancellable, so paying must be tried
 * first. Undefined means no bar.
 */
export function barOf(order: MallOrderView, audience: Audience): OrderBar | undefined {
  const { receivesPickups, reviews } = RULES[audience]
  if (order.canPay) return 'pay'
  // A pickup is received only where the audience may hand it over; for the others the same status
  // falls through and gives no bar.
  if (RECEIVABLE.includes(order.orderStatus) && (isDelivered(order) || receivesPickups)) return 'receive'
  if (order.orderStatus === 'pending_evaluation' && reviews) return 'review'
  if (CANCELLABLE.includes(order.orderStatus)) return 'cancel'
}

/** The rows of the card on delivery and payment, as label and value. */
export function deliveryFacts(order: MallOrderView, audience: Audience) {
  const isPickup = order.deliveryBy === 'self_pickup'
  // The third entry decides by truthiness whether a row appears, so an empty store name, consignee
  // or region drops its row.
  const rows: [label: string, value: string, shown: unknown][] = [
    ['取货方式', isPickup ? '到店自提' : '快递配送', true],
    ['支付方式', order.payMethod === 'cod' ? '货到付款' : '在线支付', true],
    ['自提门店', order.pharmacyName, isPickup && order.pharmacyName],
    ['自提门店地址', `${order.storeRegion} ${order.storeAddress}`, isPickup && RULES[audience].showsStoreAddress],
    ['收货人', `${order.name} ${order.phone}`, isDelivered(order) && order.name],
    ['收货地址', `${order.region} ${order.address}`, isDelivered(order) && order.region],
  ]
  return rows.flatMap(([label, value, shown]) => (shown ? { label, value } : []))
}
