export { isPayable } from './paymentRequest'
export { payWithWechat } from './payWithWechat'
export { explainRefusedPayment } from './refusedPayment'
