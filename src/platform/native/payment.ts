import { createLatest } from '@/utils/async'
import { callUni } from '../callUni'
import type { PaymentRequest, PaymentService } from '../device/payment'
import { askWechat } from './askWechat'
import { system } from './system'

const latest = createLatest()

/** HarmonyOS takes the order as JSON text. */
const forSystem = (request: PaymentRequest) =>
  'orderInfo' in request && system.os() === 'harmony' ? { orderInfo: JSON.stringify(request.orderInfo) } : request

function requestPayment(request: PaymentRequest) {
  // A phone refuses a call without a provider, so the in-page set gets one too.
  const options = { provider: 'wxpay', ...forSystem(request) } as const
  const isLatest = latest.begin()
  // HarmonyOS hands an answer also to the earlier payments that WeChat has left without one.
  const isOwnAnswer = () => isLatest() || system.os() !== 'harmony'

  return callUni(({ success, fail }) =>
    uni.requestPayment({
      ...options,
      success: (result) => isOwnAnswer() && success(result),
      fail: (failure) => isOwnAnswer() && fail(failure),
    }),
  )
}

export const payment: PaymentService = {
  async request(request, onSilence) {
    await askWechat(() => requestPayment(request), onSilence)
  },
}
