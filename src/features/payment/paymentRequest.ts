/*
 * Turns a payment record into the request for one of two WeChat forms: flat signed fields for
 * 'wechat', or an `orderInfo` under the 'wxpay' provider for 'app_wechat'. A record may spell its
 * fields in two ways, so nonce, signature and time stamp are settled first and shared by both
 * forms.
 */
import type { WechatPayMethod, WechatPayParams } from '@/api/types/payment'
import type { PaymentRequest } from '@/platform/device/payment'
import { asText, firstText } from '@/utils/loose'

/** A record without a time stamp cannot be paid in either form. */
export const isPayable = (wechat: WechatPayParams | null | undefined): wechat is WechatPayParams =>
  Boolean(wechat?.timestamp || wechat?.timeStamp)

/**
 * The app form needs both ids: a record with a `prepay_id` but no `partnerid` goes out as
 * 'wechat'. A method given by the caller skips this choice.
 */
const methodOf = (wechat: WechatPayParams): WechatPayMethod =>
  wechat.prepay_id && wechat.partnerid ? 'app_wechat' : 'wechat'

export function toPaymentRequest(wechat: WechatPayParams, method = methodOf(wechat)): PaymentRequest {
  const timestamp = wechat.timestamp || wechat.timeStamp || ''
  const nonce = firstText(wechat.nonce_str, wechat.nonceStr)
  const signature = firstText(wechat.pay_sign, wechat.paySign)

  if (method === 'wechat') {
    return {
      timeStamp: asText(timestamp),
      nonceStr: nonce,
      package: asText(wechat.package),
      signType: firstText(wechat.sign_type, wechat.signType, 'MD5'),
      paySign: signature,
    }
  }
  return {
    provider: 'wxpay',
    orderInfo: {
      appid: asText(wechat.appid),
      noncestr: nonce,
      package: asText(wechat.package),
      partnerid: asText(wechat.partnerid),
      prepayid: asText(wechat.prepay_id),
      timestamp,
      sign: signature,
    },
  }
}
