import type { ApiResult } from '@/api/types/common'
import type { CouponList } from '@/api/types/coupon'
import type { MallCoupon } from '@/api/types/mallOrder'
import { apiRequest } from '@/common/request'
import { labelOf } from '../statuses'
import { formatDate } from '@/utils/date'
import { asNumber, asRecord, asText, firstText } from '@/utils/loose'
import { formatAmountCompact } from '@/utils/money'
import type { Draft } from './order'

const TYPE_TAGS = { full_reduction: '满减', discount: '折扣', verification: '核销' }

/** The rows are the answer itself, its `data`, or a list in that. */
export function couponRows<Coupon>(answer: ApiResult<CouponList<Coupon>>): Coupon[] {
  const { list, coupons } = asRecord(answer.data)
  return [answer, answer.data, list, coupons].find(Array.isArray) ?? []
}

export async function fetchUsableCoupons({ product_id, spec_detail_id }: Draft) {
  if (!firstText(product_id)) return []
  const ids = { product_id: asText(product_id), spec_detail_id: asText(spec_detail_id) }
  return couponRows(await apiRequest('getMallUserCouponAvailable', ids))
}

/** What a coupon is and when it can be used. Its tag is missing for a type that this version does not know. */
export const couponTerms = ({ name, type, threshold, expired_at }: MallCoupon) => ({
  name: name || '优惠券',
  tag: labelOf(TYPE_TAGS, firstText(type)),
  threshold: asNumber(threshold) > 0 ? `满${formatAmountCompact(threshold)}元可用` : '无门槛',
  expiry: formatDate(expired_at, 'YYYY.MM.DD') || '--',
})
