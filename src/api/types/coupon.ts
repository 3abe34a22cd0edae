import type { Fen } from '@/utils/money'
import type { Id } from './common'

/** A "verification" coupon is redeemed in a pharmacy, not in an order. */
export type CouponType = 'full_reduction' | 'discount' | 'verification'

export type CouponStatus = 'unused' | 'used' | 'expired'

export interface MyCoupon {
  id?: Id
  coupon_id?: Id
  name?: string
  /** Mostly a `CouponType`. */
  type?: string
  /** Fen; for a discount, the rate in 折 times 100. */
  value?: number
  discount_amount?: number
  threshold?: Fen
  expired_at?: string
}

export type CouponList<Coupon> = Coupon[] | { list?: Coupon[] | null; coupons?: Coupon[] | null }

export type WriteOffKind = 'coupon' | 'pickup'

/** What the QR code of a coupon or of a pickup order holds. */
export interface WriteOffCode {
  type: WriteOffKind
  code: string
}

/** The order of a pickup code, or the facts of a coupon. */
export interface WriteOffPreview {
  order_id?: Id
  coupon_name?: string
  buyer_avatar?: string
  buyer_nickname?: string
  buyer_phone?: string
  claimed_at?: string
}
