import type { ApiResult } from '@/api/types/common'
import type { MyCoupon, MyCouponList } from '@/api/types/coupon'
import { formatDate } from '@/utils/date'
import { asNumber, asRecord, firstText } from '@/utils/loose'
import { formatAmountCompact } from '@/utils/money'

export type CouponView = ReturnType<typeof toCouponView>

const TYPE_LABELS = new Map([
  ['full_reduction', '满减'],
  ['discount', '折扣'],
  ['verification', '核销'],
])

/** The rows are the answer itself, its `data`, or a list in that. */
export function couponRows(answer: ApiResult<MyCouponList>): MyCoupon[] {
  const { list, coupons } = asRecord(answer.data)
  return [answer, answer.data, list, coupons].find(Array.isArray) ?? []
}

function amountText(value: number, type: string) {
  if (value <= 0) return '--'
  if (type !== 'discount') return formatAmountCompact(value)
  const rate = value / 100
  return `${Number.isInteger(rate) ? rate : rate.toFixed(1)}折`
}

export function toCouponView(coupon: MyCoupon) {
  const type = firstText(coupon.type)
  const isWriteOff = type === 'verification'
  const amount = amountText(asNumber(coupon.value ?? coupon.discount_amount), type)
  const threshold = asNumber(coupon.threshold)
  const condition = threshold > 0 ? `满${formatAmountCompact(threshold)}元可用` : '无门槛'

  return {
    id: firstText(coupon.id, coupon.coupon_id),
    name: coupon.name || '优惠券',
    tag: TYPE_LABELS.get(type),
    isWriteOff,
    sign: isWriteOff || type === 'discount' ? '' : '¥',
    figure: isWriteOff ? '券' : amount,
    condition: isWriteOff ? `${condition} 价值：¥${amount}` : condition,
    expiry: formatDate(coupon.expired_at, 'YYYY.MM.DD') || '--',
  }
}
