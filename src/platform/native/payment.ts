import { createLatest } from '@/utils/async'
import { callUni } from '../callUni'
import type { PaymentRequest, PaymentService } from '../device/payment'
import { askWechat } from './askWechat'
import { system } from './system'

const latest = createLatest()

/** HarmonyOS takes the order as JSON text. */
const forSystem = ({ provider, orderInfo }: PaymentRequest) => ({
  provider,
  orderInfo: system.os() === 'harmony' ? JSON.stringify(orderInfo) : orderInfo,
})

function requestPayment(request: PaymentRequest) {
  const isLatest = latest.begin()
  // HarmonyOS hands an answer also to the earlier payments that WeChat has left without one.
  const isOwnAnswer = () => isLatest() || system.os() !== 'harmony'

  return callUni(({ success, fail }) =>
    uni.requestPayment({
      ...forSystem(request),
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
