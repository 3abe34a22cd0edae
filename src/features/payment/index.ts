export { isPayable } from './paymentRequest'
export { payWithWechat, type PaymentOutcome } from './payWithWechat'
export { explainRefusedPayment } from './refusedPayment'
