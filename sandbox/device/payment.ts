/*
 * Plays a payment: words the bill, asks the user on a sheet, then settles it.
 */
import { DeviceError } from '@/platform/device/DeviceError'
import type { PaymentService } from '@/platform/device/payment'
import { paymentInWords, readBill, settleBill } from './bills'
import { handOver } from './sheet'

export const payment: PaymentService = {
  async request(request) {
    const prepayId = request.orderInfo.prepayid
    const says = paymentInWords(await readBill(`bills/${prepayId}`))
    await handOver('payment.request', request, { title: '微信支付', says })
    // Success on the sheet is not enough: an unsettled bill rejects with -1, like the sheet's
    // “失败”.
    if (!(await settleBill(prepayId))) throw new DeviceError('requestPayment:fail', -1)
  },
}
