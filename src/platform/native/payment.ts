import { createTimers } from '@/utils/timers'
import { callUni } from '../callUni'
import type { PaymentService } from '../device/payment'

const RESULT_AFTER_RETURN_MS = 5000
const LONGEST_PAYMENT_MS = 5 * 60_000

export const payment: PaymentService = {
  // WeChat reports nothing when the user leaves it by the task switcher, so the wait for it has two limits.
  async request(request) {
    const timers = createTimers()
    let awaitResult = () => {}
    try {
      await callUni(({ success, fail }) => {
        awaitResult = () => timers.after(RESULT_AFTER_RETURN_MS, () => fail({ errMsg: 'requestPayment:fail cancel' }))
        uni.onAppShow(awaitResult)
        timers.after(LONGEST_PAYMENT_MS, () => fail({ errMsg: 'requestPayment:fail timeout' }))
        // A phone refuses a call without a provider, so the in-page set gets one too.
        uni.requestPayment({ provider: 'wxpay', ...request, success, fail })
      })
    } finally {
      timers.clear()
      uni.offAppShow(awaitResult)
    }
  },
}
