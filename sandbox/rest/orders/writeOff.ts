/*
 * Lets staff preview and redeem coupons and hand over mall orders for a pickup code, and lists a
 * user's own coupons. Preview and redemption go through the same two lookups, so what can't be
 * redeemed can't be previewed either.
 */
import { forbidden, isStaff, worksFor } from '../../core/access'
import { notFound, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { couponsOf, couponStatus, userCoupons } from '../../seed/shop/coupons'
import { mallOrders } from '../../seed/orders/mallOrders'
import { now } from '../../seed/time'
import { requirePhone, users, type User } from '../../seed/account/users'
import { handOverMallOrder, refuseHandOver } from './mallOrderControls'

on('getMallUserCouponMy', ({ params, user }) => {
  requirePhone(user)
  return couponsOf(user.id, params.status).reverse()
})

function redeemableCoupon(id: unknown, staff: User) {
  if (!isStaff(staff)) forbidden('没有核销权限')
  const coupon = userCoupons().find(id) ?? notFound('优惠券不存在')
  if (coupon.type !== 'verification') refuse('该券不能到店核销')
  // Any status but `unused` is refused, and `used_at` just picks the reason: without it the coupon
  // is reported as expired.
  if (couponStatus(coupon) !== 'unused') refuse(coupon.used_at ? '优惠券已使用' : '优惠券已过期')
  return coupon
}

function collectableOrder(code: string, staff: User) {
  // The pharmacy is part of the search, so a code from a pharmacy the user does not work for is
  // answered as unknown.
  const order = mallOrders().rows.find((row) => row.pickup_code === code && worksFor(staff, row.pharmacy_id))
  if (!order) notFound('自提码不存在')
  if (order.pickup_status === 'verified') refuseHandOver(order, 'scan', '该订单已核销')
  return order
}

on('getCodePickupPreview', ({ params: { type, code }, user }) => {
  if (type === 'pickup') return { order_id: collectableOrder(code, user).id }
  const { name, claimed_at, user_id } = redeemableCoupon(code, user)
  const buyer = users().get(user_id)
  return {
    coupon_name: name,
    claimed_at,
    buyer_avatar: buyer.head_img_url,
    buyer_nickname: buyer.nick_name,
    buyer_phone: buyer.phone,
  }
})

on('verifyMallMarketingCoupon', ({ params, user }) => {
  // The lookup and its checks run before the time is written, so a refused coupon is not marked as
  // used.
  redeemableCoupon(params.user_coupon_id, user).used_at = now()
})

on('verifyMallPickup', ({ params, user }) =>
  handOverMallOrder(collectableOrder(params.pickup_scan_code, user), user, 'scan'),
)
