import { createTimers } from '@/utils/timers'
import { callUni } from '../callUni'
import type { PaymentRequest, PaymentService } from '../device/payment'
import { system } from './system'

const RESULT_AFTER_RETURN_MS = 5000
const LONGEST_PAYMENT_MS = 5 * 60_000

/** HarmonyOS takes the order as JSON text. */
const forSystem = (request: PaymentRequest) =>
  'orderInfo' in request && system.os() === 'harmony' ? { orderInfo: JSON.stringify(request.orderInfo) } : request

export const payment: PaymentService = {
  async request(request, onSilence) {
    const timers = createTimers()
    const awaitResult = () => void timers.after(RESULT_AFTER_RETURN_MS, reportSilence)

    function stopWatching() {
      timers.clear()
      uni.offAppShow(awaitResult)
    }

    function reportSilence() {
      stopWatching()
      onSilence()
    }

    uni.onAppShow(awaitResult)
    timers.after(LONGEST_PAYMENT_MS, reportSilence)
    // A phone refuses a call without a provider, so the in-page set gets one too.
    await callUni((callbacks) =>
      uni.requestPayment({ provider: 'wxpay', ...forSystem(request), ...callbacks }),
    ).finally(stopWatching)
  },
}
