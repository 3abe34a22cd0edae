/** The `wechat` record of a payment answer: the app's order info. */
export interface WechatPayParams {
  appid?: string
  partnerid?: string | number
  prepay_id?: string | number
  package?: string
  timestamp?: string | number
  nonce_str?: string
  pay_sign?: string
  // The spellings of the consumer-product server.
  timeStamp?: string | number
  nonceStr?: string
  paySign?: string
}

export interface PaymentAnswer {
  wechat?: WechatPayParams | null
}
