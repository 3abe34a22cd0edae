import type { WechatPayParams } from '@/api/types/payment'
import type { PaymentRequest } from '@/platform/device/payment'
import { asText, firstText } from '@/utils/loose'

/** A record without a time stamp cannot be paid in either form. */
export const isPayable = (wechat: WechatPayParams | null | undefined): wechat is WechatPayParams =>
  Boolean(wechat?.timestamp || wechat?.timeStamp)

/** WeChat's app SDK pays only from order info, so a record that carries it is paid with it, whatever was asked for.
 * An iPhone never answers if a field is a number. */
export function toPaymentRequest(wechat: WechatPayParams): PaymentRequest {
  const timestamp = wechat.timestamp || wechat.timeStamp || ''
  const nonce = firstText(wechat.nonce_str, wechat.nonceStr)
  const signature = firstText(wechat.pay_sign, wechat.paySign)

  if (!wechat.prepay_id || !wechat.partnerid) {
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
      timestamp: asText(timestamp),
      sign: signature,
    },
  }
}
