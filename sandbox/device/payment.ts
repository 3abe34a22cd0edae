import { DeviceError } from '@/platform/device/DeviceError'
import type { PaymentService } from '@/platform/device/payment'
import { handOver } from './sheet'

export const payment: PaymentService = {
  async request(request) {
    await handOver('payment.request', '微信支付', request)

    // WeChat tells the merchant's server before it tells the app.
    const prepayId = 'orderInfo' in request ? request.orderInfo.prepayid : request.package.replace('prepay_id=', '')
    const answer = await fetch('/sandbox/settle-payment', { method: 'POST', body: JSON.stringify({ prepayId }) })
    if (!answer.ok) throw new DeviceError('requestPayment:fail', -1)
  },
}
