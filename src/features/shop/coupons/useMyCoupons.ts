/*
 * Lists the signed-in customer's coupons for the selected tab, as card views ready to show.
 * Without a stored user the list is empty and no request is sent.
 */
import { ref } from 'vue'
import type { CouponStatus } from '@/api/types/coupon'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { couponRows } from '@/features/orders/consumerOrders/checkout/coupons'
import { storage } from '@/platform/storage'
import { toCouponView } from './coupon'

export const COUPON_TABS: { label: string; value: CouponStatus }[] = [
  { label: '未使用', value: 'unused' },
  { label: '已使用', value: 'used' },
  { label: '已过期', value: 'expired' },
]

export function useMyCoupons() {
  const tab = ref<CouponStatus>('unused')

  async function fetchCoupons() {
    // Whoever's session has ended is asked to sign in by the request.
    if (!storage.get('userinfo')) return []
    // The status is read from `tab` as each load starts, so a load already under way keeps the
    // earlier tab's status.
    return couponRows(await apiRequest('getMallUserCouponMy', { status: tab.value })).map(toCouponView)
  }

  const coupons = useResource(fetchCoupons, { onReturn: 'load' })

  return { tab, coupons }
}
