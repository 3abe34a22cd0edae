import type { WechatPayParams } from '@/api/types/payment'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { ignore, sleep } from '@/utils/async'
import { createLogger } from '@/utils/logger'
import { isPayable, toPaymentRequest } from './paymentRequest'

/** "unknown": WeChat said nothing, and the server could not be reached. */
type PaymentOutcome = 'success' | 'cancel' | 'failure' | 'unknown'

const log = createLogger('payment')
const WECHAT_CANCELLED = -2
const SERVER_CHECKS = 3
const CHECK_EVERY_MS = 2000

// Android wraps WeChat's own code in the message: "requestPayment:fail [payment微信:-2]".
const wasCancelled = ({ cancelled, code, message }: DeviceError) =>
  cancelled || code === WECHAT_CANCELLED || message.includes(`:${WECHAT_CANCELLED}]`)

/** The server may hear of a payment a few seconds late, so it is asked more than once. */
async function askServer(isPaid: () => Promise<boolean>): Promise<PaymentOutcome> {
  for (let check = 1; ; check++) {
    const paid = await isPaid().catch(ignore)
    if (paid) return 'success'
    if (check === SERVER_CHECKS) return paid === undefined ? 'unknown' : 'cancel'
    await sleep(CHECK_EVERY_MS)
  }
}

/**
 * Hands the server's `wechat` record to WeChat. It shows nothing and never rejects.
 * While WeChat stays silent, `isPaid` asks the server; whichever of the two answers first decides.
 */
export async function payWithWechat(wechat: WechatPayParams | null | undefined, isPaid: () => Promise<boolean>) {
  try {
    if (!isPayable(wechat)) throw new DeviceError('支付参数异常')
    return await new Promise<PaymentOutcome>((resolve, reject) => {
      const onSilence = () => void askServer(isPaid).then(resolve)
      device.payment.request(toPaymentRequest(wechat), onSilence).then(() => resolve('success'), reject)
    })
  } catch (failure) {
    const error = DeviceError.from(failure)
    log.warn('not paid:', error)
    return wasCancelled(error) ? 'cancel' : 'failure'
  }
}

export const unpaidText = (outcome: PaymentOutcome) =>
  outcome === 'unknown' ? '暂未查到支付结果，请勿重复支付' : '取消支付'
