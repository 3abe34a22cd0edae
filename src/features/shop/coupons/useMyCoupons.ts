import { computed, reactive, ref, toRef } from 'vue'
import type { CouponStatus } from '@/api/types/coupon'
import { tryRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { usePageShow } from '@/composables/usePageShow'
import { useResource } from '@/composables/useResource'
import { couponRows, toCouponView } from './coupon'

export const COUPON_TABS: { label: string; value: CouponStatus }[] = [
  { label: '未使用', value: 'unused' },
  { label: '已使用', value: 'used' },
  { label: '已过期', value: 'expired' },
]

export function useMyCoupons() {
  const tab = ref<CouponStatus>('unused')

  async function fetchCoupons(status: CouponStatus) {
    const answer = isSignedIn() && (await tryRequest('getMallUserCouponMy', { status }))
    return { status, rows: answer ? couponRows(answer).map(toCouponView) : [] }
  }

  const list = useResource(() => fetchCoupons(tab.value), { immediate: false })
  usePageShow(list.load)

  return reactive({
    tab,
    rows: computed(() => list.data?.rows ?? []),
    // Follows the loaded rows, not the tab, so that spent coupons do not offer their code while another tab loads.
    areUsable: computed(() => list.data?.status === 'unused'),
    loading: toRef(list, 'loading'),
    load: list.load,
  })
}
