import { shallowRef } from 'vue'
import type { Id } from '@/api/types/common'
import { firstText } from '@/utils/loose'
import { toast } from '../../../shared/feedback'
import type { PopupContext, SideEntry } from '../context'
import { createCouponOpening, type CouponOpening } from './opening'

export function createCouponPopup(context: PopupContext, sideEntry: SideEntry) {
  const shown = shallowRef<CouponOpening>()

  /** Without a `couponId` it opens the ribbon's coupon. */
  function open({ couponId }: { couponId?: Id } = {}) {
    if (!context.requireViewerWechatLogin()) return
    const activityId = firstText(couponId, sideEntry.liveCouponId)
    if (!activityId) return toast('优惠券信息异常')
    if (shown.value) return

    shown.value = createCouponOpening(context, activityId)
    void shown.value.load()
  }

  function dismiss() {
    shown.value?.end()
    shown.value = undefined
  }

  /** For a coupon that is no longer issued. A claim under way, or its result, stays. */
  function withdrawOffer() {
    if (shown.value?.phase.value === 'idle') dismiss()
  }

  /** The close button. It does nothing while a request is under way. */
  function close() {
    const phase = shown.value?.phase.value
    if (phase !== 'loading' && phase !== 'opening') dismiss()
  }

  return { shown, open, close, dismiss, withdrawOffer }
}
