/*
 * Checks the texts on a coupon card for each coupon type. Discounts count in hundredths, so 850
 * reads 8.5折, while other values are in fen, so 1050 reads 10.50. A year-1 date shows as no
 * expiry.
 */
import { expect, it } from 'vitest'
import type { MyCoupon } from '@/api/types/coupon'
import { toCouponView } from './coupon'

it.each<[MyCoupon, object]>([
  [
    { type: ' discount ', value: 850 },
    { sign: '', figure: '8.5折', tag: '折扣' },
  ],
  [{ type: 'discount', discount_amount: 900 }, { figure: '9折' }],
  [{ type: 'discount', value: 0 }, { figure: '--' }],
  [
    { type: 'full_reduction', value: 1050, threshold: 10000 },
    { sign: '¥', figure: '10.50', condition: '满100元可用' },
  ],
  [
    { type: 'verification', value: 1000 },
    { figure: '券', condition: '无门槛 价值：¥10', isWriteOff: true },
  ],
  [
    { type: 'gift', coupon_id: 7 },
    { id: '7', name: '优惠券', sign: '¥', tag: undefined, isWriteOff: false },
  ],
  [{ expired_at: '2025-03-07T12:00:00' }, { expiry: '2025.03.07' }],
  [{ expired_at: '0001-01-01T00:00:00Z' }, { expiry: '--' }],
])('shows %j as %j', (coupon, view) => expect(toCouponView(coupon)).toMatchObject(view))
