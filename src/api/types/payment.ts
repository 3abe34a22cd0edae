/** The `wechat` record of a payment answer. Which fields it has depends on the method asked for. */
export interface WechatPayParams {
  appid?: string
  partnerid?: string | number
  prepay_id?: string | number
  package?: string
  timestamp?: string | number
  nonce_str?: string
  sign_type?: string
  pay_sign?: string
  // The spellings of the consumer-product server.
  timeStamp?: string | number
  nonceStr?: string
  signType?: string
  paySign?: string
}

export interface PaymentAnswer {
  wechat?: WechatPayParams | null
}

/** "app_wechat" asks for the app order info, "wechat" for the in-page set. */
export type WechatPayMethod = 'app_wechat' | 'wechat'
