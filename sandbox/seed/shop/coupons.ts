/*
 * Holds the coupons that customers have claimed and derives their status from two dates instead of
 * storing it. A coupon moves from unused to used when `used_at` is set, and to expired by the mere
 * passing of time. `couponsOf` filters by that derived status, and `grantCoupon` adds coupons that
 * follow the same rules.
 */
import type { CouponStatus, CouponType } from '@/api/types/coupon'
import type { Fen } from '@/utils/money'
import { defineTable } from '../../core/state'
import { daysAgo, now } from '../time'
import { accounts } from '../account/users'

export interface CouponTerms {
  name: string
  type: CouponType
  /** Fen; for a discount, the rate in 折 times 100. */
  value: number
  /** The minimum spend; 0 for none. */
  threshold: Fen
}

/** A coupon in a customer's hands. Spend it by setting `used_at`. */
export interface UserCoupon extends CouponTerms {
  id: number
  user_id: number
  claimed_at: string
  expired_at: string
  used_at?: string
}

export const CouponId = { fullReduction: 1021, noThreshold: 1022, discount: 1023, verification: 1024 } as const

const VALID_DAYS = 30

/**
 * Ages are in days, and validity runs from the claim. A coupon claimed 95 days ago ran out 65 days
 * ago; one claimed 9 days ago gives `daysAgo(-21)`, which is 21 days ahead. A used one was spent
 * two days after its claim, so `daysOld` must be at least 2 there. A discount `value` of 850 means
 * 8.5折.
 */
const ROWS: [id: number, name: string, CouponType, value: number, threshold: Fen, daysOld: number, used?: true][] = [
  [1018, '中秋滋补满减券', 'full_reduction', 2000, 19900, 95],
  [1019, '到店领口罩一盒', 'verification', 990, 0, 26, true],
  [1020, '秋季养生满减券', 'full_reduction', 1000, 9900, 20, true],
  [CouponId.fullReduction, '养生好物满减券', 'full_reduction', 1000, 10000, 9],
  [CouponId.noThreshold, '会员日立减券', 'full_reduction', 500, 0, 6],
  [CouponId.discount, '直播间专享折扣券', 'discount', 850, 5000, 3],
  [CouponId.verification, '到店领艾草足浴包', 'verification', 1990, 0, 1],
]

export const userCoupons = defineTable(() =>
  ROWS.map(([id, name, type, value, threshold, daysOld, used]): UserCoupon => ({
    id,
    name,
    type,
    value,
    threshold,
    user_id: accounts.customer.id,
    claimed_at: daysAgo(daysOld),
    expired_at: daysAgo(daysOld - VALID_DAYS),
    used_at: used && daysAgo(daysOld - 2),
  })),
)

/**
 * Use is checked first, so a spent coupon stays `used` even after its expiry date.
 */
export function couponStatus(coupon: UserCoupon): CouponStatus {
  if (coupon.used_at) return 'used'
  return Date.parse(coupon.expired_at) < Date.now() ? 'expired' : 'unused'
}

export const couponsOf = (userId: number, status: string = 'unused') =>
  userCoupons().rows.filter((coupon) => coupon.user_id === userId && couponStatus(coupon) === status)

/**
 * Copies the terms field by field, so nothing else that the given object carries gets into the
 * table.
 */
export const grantCoupon = (user_id: number, { name, type, value, threshold }: CouponTerms, validDays = VALID_DAYS) =>
  userCoupons().insert({ user_id, name, type, value, threshold, claimed_at: now(), expired_at: daysAgo(-validDays) })
