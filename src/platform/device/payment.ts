/** What WeChat's app SDK takes. */
export interface AppOrderInfo {
  appid: string
  noncestr: string
  package: string
  partnerid: string
  prepayid: string
  timestamp: string
  sign: string
}

export interface PaymentRequest {
  provider: 'wxpay'
  orderInfo: AppOrderInfo
}

export interface PaymentService {
  /**
   * Resolves when the user has paid. WeChat says nothing when it is left by the task switcher, and may be slow: then
   * `onSilence` runs, once, and the promise stays open for a late answer.
   */
  request(payment: PaymentRequest, onSilence: () => void): Promise<void>
}
