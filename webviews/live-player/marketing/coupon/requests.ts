import { ignore } from '@/utils/async'
import { asNumber, firstText, isRecord, type LooseRecord } from '@/utils/loose'
import { liveAppRequest } from '../../bridge'
import { pickApiPayload } from '../../page/answers'

export const UNNAMED_COUPON = '优惠券'

export interface LiveCouponDisplayDetail {
  name: string
  type: string
}

export interface LiveCouponResult extends LiveCouponDisplayDetail {
  isClaimed: boolean
  watchThreshold: number
  marketingCouponId: string
}

/** The coupon's fields, with the outer record's laid over them. */
function flattenLiveCouponDetailPayload(answer: unknown): LooseRecord {
  const record = pickApiPayload(answer)
  const coupon = record.marketing_coupon ?? record.marketingCoupon ?? record.coupon
  if (!isRecord(coupon)) return record
  return { ...coupon, ...record, name: record.name ?? coupon.name, type: record.type ?? coupon.type }
}

const firstId = (...ids: unknown[]) => firstText(...ids.filter(Boolean))

const pickMarketingCouponIdFromPayload = (flat: LooseRecord) =>
  firstId(flat.marketing_coupon_id, flat.marketingCouponId, flat.coupon_id, flat.couponId)

const displayDetailOf = (flat: LooseRecord) => ({
  name: firstText(flat.name, UNNAMED_COUPON),
  type: firstText(flat.type),
})

function normalizeLiveCouponResult(flat: LooseRecord): LiveCouponResult {
  return {
    ...displayDetailOf(flat),
    isClaimed: Boolean(flat.is_claimed || flat.isClaimed),
    watchThreshold: Math.max(0, asNumber(flat.watch_threshold || flat.watchThreshold)),
    marketingCouponId: firstId(pickMarketingCouponIdFromPayload(flat), flat.id),
  }
}

/** How the viewer stands with a live's coupon; undefined when the request fails. */
export async function fetchLiveCouponResult(id: string) {
  const answer = await liveAppRequest('getMallUserLiveCouponResult', { id, noMessage: true }).catch(ignore)
  return answer && normalizeLiveCouponResult(flattenLiveCouponDetailPayload(answer))
}

export async function fetchMarketingCouponDetail(id: string): Promise<LiveCouponDisplayDetail | undefined> {
  if (!id) return undefined
  const answer = await liveAppRequest('getMallMarketingCouponDetail', { id, noMessage: true }).catch(ignore)
  return answer && displayDetailOf(flattenLiveCouponDetailPayload(answer))
}

async function sendClaim(id: string) {
  // Not by `noMessage`: a viewer whose session has ended is to sign in again.
  const answer = await liveAppRequest('postMallUserLiveCouponClaim', { id, noMessageFor: ['refused', 'dropped'] })
  const flat = flattenLiveCouponDetailPayload(answer)
  const marketingCouponId = pickMarketingCouponIdFromPayload(flat)
  const isGranted = firstId(flat.coupon_id, flat.couponId, flat.live_coupon_id, flat.liveCouponId) !== ''
  if (!isGranted || !marketingCouponId) throw new Error('没抢到')
  return marketingCouponId
}

/** Resolves with the id of the marketing coupon that was granted, and rejects when none was. */
export async function claimLiveCoupon(id: string) {
  try {
    return await sendClaim(id)
  } catch (error) {
    // The server may have granted it although its answer got lost.
    const result = await fetchLiveCouponResult(id)
    if (!result?.isClaimed) throw error
    return result.marketingCouponId
  }
}
