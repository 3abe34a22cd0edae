import type { ApiResult } from '@/api/types/common'
import type { PaymentAnswer, WechatPayParams } from '@/api/types/payment'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { toast } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { ignore, sleep } from '@/utils/async'
import { createLogger } from '@/utils/logger'
import { isPaidInWechat, notePaidInWechat } from './paidInWechat'
import { isPayable, toPaymentRequest } from './paymentRequest'
import { explainRefusedPayment } from './refusal'

export interface Payment {
  /** Names what is paid, the same on every page and unlike anything else that is paid for. */
  bill: string
  /** Asks the server for the record that WeChat takes. */
  request: () => Promise<ApiResult<PaymentAnswer>>
  /** Asks the server whether it has the money. */
  isPaid: () => Promise<boolean>
}

const log = createLogger('payment')
const CHECK_EVERY_MS = 2000

/** Bills that WeChat has been given and has not reported as cancelled. They may be paid whatever the user was told. */
const handedOver = new Set<string>()

/** The server may hear of a payment a few seconds late, so it is asked more than once. Undefined: it was out of reach. */
export async function findPayment(isPaid: Payment['isPaid'], checks = 3) {
  for (let check = 1; ; check++) {
    const paid = await isPaid().catch(ignore)
    if (paid || check === checks) return paid
    await sleep(CHECK_EVERY_MS)
  }
}

/**
 * While WeChat stays silent the server is asked; whichever of the two answers first decides. Undefined: nobody knows, for
 * the server may book a payment a minute later.
 */
function payInWechat(wechat: WechatPayParams, { bill, isPaid }: Payment) {
  handedOver.add(bill)
  return new Promise<boolean | undefined>((resolve) => {
    const onSilence = () => void findPayment(isPaid).then((paid) => resolve(paid || undefined))
    device.payment.request(toPaymentRequest(wechat), onSilence).then(
      () => {
        // A full storage must not keep customers from what they have paid for.
        resolve(true)
        notePaidInWechat(bill)
      },
      async (error) => {
        log.warn('not paid:', error)
        const isCancelled = DeviceError.from(error).cancelled
        if (isCancelled) handedOver.delete(bill)
        // WeChat also refuses what has been paid already.
        resolve(!isCancelled && Boolean(await findPayment(isPaid, 1)))
      },
    )
  })
}

/** Gives what WeChat takes, or whether the money is there if nothing is to be taken now. */
async function prepare({ bill, request, isPaid }: Payment): Promise<WechatPayParams | boolean> {
  const isReported = isPaidInWechat(bill)
  if ((isReported || handedOver.has(bill)) && (await whileHere(findPayment(isPaid, 1)))) return true
  if (isReported) {
    toast('支付结果确认中')
    return true
  }

  const answer = await whileHere(request().catch(explainRefusedPayment))
  if (!answer) return Boolean(await findPayment(isPaid, 1))

  const wechat = answer.data?.wechat
  if (isPayable(wechat)) return wechat
  toast('支付参数异常')
  return false
}

/**
 * Takes a payment through WeChat, and never the same one twice. The page is covered until WeChat opens, so the money is
 * for what the screen shows. It resolves with whether the money is there; the user has been told of any other end. They may
 * have left the page by then, so open the next one by `useLeave().now`.
 */
export async function pay(payment: Payment) {
  const wechat = await withLoading(() => prepare(payment))
  if (typeof wechat === 'boolean') return wechat

  const paid = await payInWechat(wechat, payment)
  if (!paid) toast(paid === false ? '取消支付' : '暂未查到支付结果，请勿重复支付')
  return Boolean(paid)
}
