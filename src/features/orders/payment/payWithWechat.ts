import type { WechatPayParams } from '@/api/types/payment'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { createLogger } from '@/utils/logger'
import { isPayable, toPaymentRequest } from './paymentRequest'

type PaymentOutcome = 'success' | 'cancel' | 'failure'

const log = createLogger('payment')
const WECHAT_CANCELLED = -2

// Android wraps WeChat's own code in the message: "requestPayment:fail [payment微信:-2]".
const wasCancelled = ({ cancelled, code, message }: DeviceError) =>
  cancelled || code === WECHAT_CANCELLED || message.includes(`:${WECHAT_CANCELLED}]`)

/** Hands the server's `wechat` record to WeChat. It shows nothing and never rejects. */
export async function payWithWechat(wechat: WechatPayParams | null | undefined): Promise<PaymentOutcome> {
  try {
    if (!isPayable(wechat)) throw new DeviceError('支付参数异常')
    await device.payment.request(toPaymentRequest(wechat))
    return 'success'
  } catch (failure) {
    const error = DeviceError.from(failure)
    log.warn('not paid:', error)
    return wasCancelled(error) ? 'cancel' : 'failure'
  }
}
