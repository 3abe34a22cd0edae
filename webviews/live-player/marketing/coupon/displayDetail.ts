import { fetchLiveCouponResult, fetchMarketingCouponDetail, UNNAMED_COUPON } from './requests'
import type { LiveCouponDisplayDetail, LiveCouponResult } from './requests'

// No single answer is sure to carry a coupon's name and type, so several are tried until the type is known.

const COUPON_TYPE_MAP = new Map([
  ['full_reduction', '满减券'],
  ['discount', '折扣券'],
  ['verification', '核销券'],
])

export const couponTypeLabel = (type: string) => COUPON_TYPE_MAP.get(type) ?? (type || '--')

function mergeLiveCouponDisplayDetail(first: LiveCouponDisplayDetail | undefined, second: LiveCouponDisplayDetail) {
  return {
    name: first && first.name !== UNNAMED_COUPON ? first.name : second.name,
    type: first?.type || second.type,
  }
}

/** For a coupon that the viewer holds already. */
export async function resolveLiveCouponDisplayDetail(result: LiveCouponResult, activityId: string) {
  const known = mergeLiveCouponDisplayDetail(await fetchMarketingCouponDetail(result.marketingCouponId), result)
  if (known.type) return known

  const fresh = await fetchLiveCouponResult(activityId)
  if (!fresh?.isClaimed) return known
  const merged = mergeLiveCouponDisplayDetail(known, fresh)
  if (merged.type || fresh.marketingCouponId === result.marketingCouponId) return merged
  return mergeLiveCouponDisplayDetail(await fetchMarketingCouponDetail(fresh.marketingCouponId), merged)
}

/** For a coupon that has just been granted. */
export async function resolveGrantedCouponDetail(marketingCouponId: string, activityId: string) {
  const granted = await fetchMarketingCouponDetail(marketingCouponId)
  if (granted?.type) return granted
  const result = await fetchLiveCouponResult(activityId)
  return result?.isClaimed ? resolveLiveCouponDisplayDetail(result, activityId) : granted
}
