/*
 * Runs one coupon popup from loading to its end. `load` leads to `idle`, where the coupon can be
 * grabbed, or straight to `success` when the viewer holds it already; a grab passes through
 * `opening` to `success` or `error`. The phase decides which actions are allowed and which hint is
 * shown. Once `end` has been called, requests still under way may finish but no longer move the
 * phase.
 */
import { computed, ref, shallowRef } from 'vue'
import { toast } from '../../../shared/feedback'
import { reasonOf } from '../../page/answers'
import type { PopupContext } from '../context'
import { watchHint, withOpenAnimation } from '../envelope/opening'
import { resolveGrantedCouponDetail, resolveLiveCouponDisplayDetail } from './displayDetail'
import { claimLiveCoupon, fetchLiveCouponResult, UNNAMED_COUPON, type LiveCouponDisplayDetail } from './requests'

export type CouponPhase = 'loading' | 'idle' | 'opening' | 'success' | 'error'
export type CouponOpening = ReturnType<typeof createCouponOpening>

/** One opening of the popup, with its state to itself: one coupon never shows another's name. */
export function createCouponOpening(context: PopupContext, activityId: string) {
  const phase = ref<CouponPhase>('loading')
  // A placeholder with an empty type, so the popup has something to show before an answer arrives.
  const detail = shallowRef<LiveCouponDisplayDetail>({ name: UNNAMED_COUPON, type: '' })
  const detailLoading = ref(false)
  const watchThreshold = ref(0)
  const isJustClaimed = ref(false)
  const resultMessage = ref('')
  // Not a ref, since nothing is drawn from it; the code that resumes after a request reads it.
  let isOpen = true

  // Counts down by itself as the gate's time runs, and the coupon is locked while it is above 0.
  const lockedFor = computed(() => context.watchGate.secondsLeft(watchThreshold.value))

  const hint = computed(() => {
    if (phase.value === 'loading') return '加载中…'
    if (phase.value === 'opening') return '正在抢券…'
    if (phase.value === 'error') return resultMessage.value
    return lockedFor.value > 0 ? watchHint(lockedFor.value) : '点击「抢」领取直播间优惠券'
  })

  async function showSuccess(resolving: Promise<LiveCouponDisplayDetail | undefined>) {
    phase.value = 'success'
    detailLoading.value = true
    // The phase is already `success` here, so a slow or empty lookup of the name does not hold
    // back the result; without an answer the earlier detail stays.
    detail.value = (await resolving) ?? detail.value
    detailLoading.value = false
  }

  /** Without a result the coupon is offered all the same: the claim decides. */
  async function load() {
    const result = await fetchLiveCouponResult(activityId)
    if (!isOpen) return
    // Shows the coupon without setting `isJustClaimed`, as nothing was claimed in this opening.
    if (result?.isClaimed) return showSuccess(resolveLiveCouponDisplayDetail(result, activityId))
    detail.value = result ?? detail.value
    // A failed request leaves the threshold at 0, so the grab is not locked.
    watchThreshold.value = result?.watchThreshold ?? 0
    phase.value = 'idle'
  }

  async function onLiveCouponGrab() {
    // A second tap finds the phase at `opening` and stops here, so one opening sends one claim.
    // After an error the phase does not return to `idle` either.
    if (!context.requireViewerWechatLogin() || phase.value !== 'idle' || lockedFor.value > 0) return
    phase.value = 'opening'
    try {
      // The claim starts at once and runs beside the animation; success and failure are both held
      // back until 750 ms have passed.
      const marketingCouponId = await withOpenAnimation(context.clock, claimLiveCoupon(activityId))
      if (!isOpen) return
      isJustClaimed.value = true
      await showSuccess(resolveGrantedCouponDetail(marketingCouponId, activityId))
      // Comes after the name has been looked up, so the toast does not run ahead of the detail.
      toast('抢券成功')
    } catch (error) {
      // A failure that arrives after the popup has ended is dropped without a toast.
      if (!isOpen) return
      phase.value = 'error'
      resultMessage.value = reasonOf(error, '没抢到')
      toast(resultMessage.value)
    }
  }

  function end() {
    isOpen = false
  }

  return {
    key: Symbol(),
    activityId,
    phase,
    detail,
    detailLoading,
    isJustClaimed,
    resultMessage,
    lockedFor,
    hint,
    load,
    onLiveCouponGrab,
    end,
  }
}
