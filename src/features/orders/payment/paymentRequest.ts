import type { WechatPayParams } from '@/api/types/payment'
import type { PaymentRequest } from '@/platform/device/payment'
import { asText, firstText } from '@/utils/loose'

/** A record without a time stamp cannot be paid in either form. */
export const isPayable = (wechat: WechatPayParams | null | undefined): wechat is WechatPayParams =>
  Boolean(wechat?.timestamp || wechat?.timeStamp)

/** WeChat's app SDK pays only from order info. An iPhone never answers if a field is a number. */
export function toPaymentRequest(wechat: WechatPayParams): PaymentRequest {
  return {
    provider: 'wxpay',
    orderInfo: {
      appid: asText(wechat.appid),
      noncestr: firstText(wechat.nonce_str, wechat.nonceStr),
      package: asText(wechat.package),
      partnerid: asText(wechat.partnerid),
      prepayid: asText(wechat.prepay_id),
      timestamp: asText(wechat.timestamp || wechat.timeStamp),
      sign: firstText(wechat.pay_sign, wechat.paySign),
    },
  }
}
