/*
 * Turns a coupon record into the texts of its card, adding the figure, its sign and the condition
 * to the terms shared with checkout.
 */
import type { MyCoupon } from '@/api/types/coupon'
import { couponTerms } from '@/features/orders/consumerOrders/checkout/coupons'
import { asNumber, firstText } from '@/utils/loose'
import { formatAmountCompact } from '@/utils/money'

export type CouponView = ReturnType<typeof toCouponView>

function amountText(value: number, type: string) {
  if (value <= 0) return '--'
  if (type !== 'discount') return formatAmountCompact(value)
  // 850 gives 8.5 and 900 gives a plain 9, without a trailing `.0`.
  const rate = value / 100
  return `${Number.isInteger(rate) ? rate : rate.toFixed(1)}折`
}

export function toCouponView(coupon: MyCoupon) {
  const type = firstText(coupon.type)
  const isWriteOff = type === 'verification'
  // `??` keeps a `value` of 0, which then shows as `--`; only a missing one yields to
  // `discount_amount`.
  const amount = amountText(asNumber(coupon.value ?? coupon.discount_amount), type)
  const { threshold, ...terms } = couponTerms(coupon)
  return {
    ...terms,
    id: firstText(coupon.id, coupon.coupon_id),
    isWriteOff,
    sign: isWriteOff || type === 'discount' ? '' : '¥',
    figure: isWriteOff ? '券' : amount,
    condition: isWriteOff ? `${threshold} 价值：¥${amount}` : threshold,
  }
}
