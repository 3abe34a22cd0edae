const TONES = [
  ['warning', /待付款|待确认|待自提|待核销|待退货/],
  ['success', /已完成|已收货|已签收|已通过|已核销|待评价/],
  ['danger', /拒绝/],
  ['neutral', /取消|关闭|已退款/],
] as const

/**
 * The colour of an order's or after-sale's state: orange when it is the customer's turn, blue while others are at work.
 * It is chosen by the state's text, because the kinds of order share no status codes.
 */
export const stateTone = (state = '') => TONES.find(([, words]) => words.test(state))?.[0] ?? 'blue'
