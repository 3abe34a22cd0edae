import { callUni } from '../callUni'
import type { PaymentRequest, PaymentService } from '../device/payment'
import { askWechat } from './askWechat'
import { system } from './system'

/** HarmonyOS takes the order as JSON text. */
const forSystem = (request: PaymentRequest) =>
  'orderInfo' in request && system.os() === 'harmony' ? { orderInfo: JSON.stringify(request.orderInfo) } : request

export const payment: PaymentService = {
  async request(request, onSilence) {
    // A phone refuses a call without a provider, so the in-page set gets one too.
    const options = { provider: 'wxpay', ...forSystem(request) } as const
    await askWechat(() => callUni((callbacks) => uni.requestPayment({ ...options, ...callbacks })), onSilence)
  },
}
