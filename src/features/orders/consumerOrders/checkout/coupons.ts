import type { MallCoupon } from '@/api/types/mallOrder'
import { apiRequest } from '@/common/request'
import { labelOf } from '../statuses'
import { formatDate } from '@/utils/date'
import { asList, asNumber, asText, firstText } from '@/utils/loose'
import { formatAmountCompact } from '@/utils/money'
import type { Draft } from './order'

const TYPE_TAGS = { full_reduction: '满减', discount: '折扣', verification: '核销' }

export async function fetchUsableCoupons({ product_id, spec_detail_id }: Draft): Promise<MallCoupon[]> {
  if (!firstText(product_id)) return []
  const answer = await apiRequest('getMallUserCouponAvailable', {
    product_id: asText(product_id),
    spec_detail_id: asText(spec_detail_id),
  })
  const data = Array.isArray(answer) ? answer : answer.data
  return Array.isArray(data) ? data : asList(data?.list ?? data?.coupons)
}

export const couponTexts = ({ name, type, discount_amount, threshold, expired_at }: MallCoupon) => ({
  amount: formatAmountCompact(discount_amount),
  threshold: asNumber(threshold) > 0 ? `满${formatAmountCompact(threshold)}元可用` : '无门槛',
  name: name || '优惠券',
  tag: labelOf(TYPE_TAGS, type) ?? '优惠券',
  expiry: `有效期至 ${formatDate(expired_at, 'YYYY.MM.DD') || '--'}`,
})
