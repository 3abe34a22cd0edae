/*
 * Takes a consumer-product order from the product page to the buyer's review. Creating an order
 * spends the coupon and reserves stock at once; cancelling gives both back. Status changes go
 * through moveMallOrder and the payment and handover helpers. Buyers reach orders through
 * ownMallOrder and staff through staffMallOrder.
 */
import type { MallCoupon } from '@/api/types/mallOrder'
import { sameId } from '@/utils/loose'
import { worksFor } from '../../core/access'
import { notFound, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { couponsOf, userCoupons } from '../../seed/shop/coupons'
import { liveRoomOf } from '../../seed/live/liveRooms'
import { mallOrderItem, mallOrderRecord, mallOrders, storeAddressOf } from '../../seed/orders/mallOrders'
import { mallProducts } from '../../seed/shop/mallProducts'
import { openPayment } from '../../seed/orders/payments'
import { now } from '../../seed/time'
import type { User } from '../../seed/account/users'
import { billOf, markMallOrderPaid, handOverMallOrder, moveMallOrder, refuseHandOver } from './mallOrderControls'

/**
 * A discount coupon's value is the share still to be paid, in thousandths: a value of 900 on a
 * price of 5000 takes off 5000 × 100 / 1000 = 500.
 */
const FULL_RATE = 1000

/**
 * Someone else's order gets a not-found answer, which does not reveal that it exists.
 */
export function ownMallOrder(id: unknown, user: User) {
  const order = mallOrders().get(id)
  return order.user_id === user.id ? order : notFound('订单不存在')
}

export function staffMallOrder(id: unknown, staff: User) {
  const order = mallOrders().get(id)
  return worksFor(staff, order.pharmacy_id) ? order : notFound('订单不存在')
}

/**
 * Returns whatever carries the price and stock: the product itself when it has no specs, otherwise
 * the enabled spec asked for. Callers change stock on the result, so it must be the stored object
 * and not a copy.
 */
function offerOf(productId: unknown, specDetailId: unknown) {
  const product = mallProducts().get(productId)
  if (!product.spec_details.length) return product
  return product.spec_details.find((row) => row.is_enabled && sameId(row.id, specDetailId)) ?? refuse('商品规格不存在')
}

/** The app asks without a quantity, so a coupon is judged by the price of one piece, here and when it is spent. */
const usableCoupons = (userId: number, price: number) =>
  couponsOf(userId)
    .filter(({ type, threshold }) => type !== 'verification' && threshold <= price)
    .map(({ id, name, type, value, threshold, expired_at }) => ({
      ...({ user_coupon_id: id, name, type, threshold, expired_at } satisfies MallCoupon),
      discount_amount: type === 'discount' ? Math.round((price * (FULL_RATE - value)) / FULL_RATE) : value,
    }))

// Without a viewer there are no coupons to offer, so the list is empty.
on('getMallUserCouponAvailable', ({ params, viewer }) =>
  viewer ? usableCoupons(viewer.id, offerOf(params.product_id, params.spec_detail_id).sale_price) : [],
)

on('getMallStoreAddress', ({ params }) => storeAddressOf(liveRoomOf(params.live_id).pharmacy_id))

function spendCoupon(id: unknown, user: User, price: number) {
  // The coupon is looked up again among the user's usable ones, so an id belonging to someone
  // else, or a threshold above the price, is refused before used_at is set.
  const coupon = usableCoupons(user.id, price).find((row) => sameId(row.user_coupon_id, id)) ?? refuse('优惠券不可用')
  userCoupons().get(id).used_at = now()
  return coupon
}

on('createMallUserOrder', ({ params, user }) => {
  const { items, user_coupon_id, ...fields } = params
  const { product_id, spec_detail_id, quantity } = items[0] ?? refuse('请选择商品')
  const offer = offerOf(product_id, spec_detail_id)
  // The order of steps matters: stock is checked before the coupon is spent, and taken only after
  // the coupon is accepted, so neither refusal leaves anything half done.
  if (offer.stock < quantity) refuse('库存不足')
  const coupon = user_coupon_id ? spendCoupon(user_coupon_id, user, offer.sale_price) : undefined
  offer.stock -= quantity

  // The request's fields are spread first, so it cannot override the owner, status or discount set
  // below.
  const order = mallOrders().insert({
    ...fields,
    user_id: user.id,
    pharmacy_id: Number(mallProducts().get(product_id).pharmacy_id),
    date_created: now(),
    order_status: 'pending_payment',
    status_logs: [{ remark: '订单已提交，请尽快付款' }],
    items: [],
    user_coupon_id: coupon?.user_coupon_id,
    discount_amount: Math.min(coupon?.discount_amount ?? 0, offer.sale_price * quantity),
  })
  // Added after the insert because the item's id is built from the order's: order 12 gets item
  // 120.
  order.items.push(mallOrderItem(order.id * 10, product_id, quantity, spec_detail_id))
  return { id: order.id }
})

on('getMallOrderDetail', ({ params, user }) => mallOrderRecord(ownMallOrder(params.id, user)))

on('getOrderDetailsManagementSide', ({ params, user }) => mallOrderRecord(staffMallOrder(params.id, user)))

on('getMallUserPayMethods', () => ({ pay_methods: 'app_wechat' }))

on('payMallOrder', ({ params }) => {
  const order = mallOrders().get(params.id)
  if (order.order_status !== 'pending_payment') refuse('订单不在待付款状态')
  // The callback may run long after this request; markMallOrderPaid checks the status again, so an
  // order cancelled meanwhile is not marked paid.
  return { wechat: openPayment(billOf(order), () => markMallOrderPaid(order)) }
})

on('cancelMallOrderByUser', ({ params, user }) => {
  const order = ownMallOrder(params.id, user)
  // The move must come first: a second cancel is refused here, before stock could be returned
  // twice.
  moveMallOrder(order, ['pending_payment', 'pending_confirm'], 'closed', `买家取消：${params.reason}`)
  for (const item of order.items) offerOf(item.product_id, item.spec_detail_id).stock += item.quantity
  // Clearing used_at undoes what spendCoupon did.
  if (order.user_coupon_id) userCoupons().get(order.user_coupon_id).used_at = undefined
})

on('receiveMallOrder', ({ params, user }) => {
  const order = ownMallOrder(params.id, user)
  moveMallOrder(order, ['partial_shipped', 'shipped', 'pending_verification'], 'pending_evaluation', '已确认收货')
})

on('reviewMallOrder', ({ params, user }) => {
  const order = ownMallOrder(params.id, user)
  moveMallOrder(order, ['pending_evaluation'], 'completed', '感谢您的评价')
  order.reviews = params.items
})

on('postPickupCode', ({ params, user }) => {
  // The order code is read from the record, so each row is converted until one matches.
  const found = mallOrders().rows.find((row) => mallOrderRecord(row).order_code === params.order_code)
  const order = staffMallOrder(found?.id, user)
  // The staff check has passed by now, so a wrong code is logged as a failed verification against
  // an order of their own pharmacy.
  if (order.pickup_code !== params.pickup_code) refuseHandOver(order, 'pickup_code', '自提码不正确')
  handOverMallOrder(order, user, 'pickup_code')
})
