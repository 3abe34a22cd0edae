import type { Id } from '@/api/types/common'
import type { WechatPayMethod } from '@/api/types/payment'
import { apiRequest } from '@/common/request'
import { payWithWechat, unpaidText } from '@/features/orders/payment/payWithWechat'
import { explainRefusedPayment } from '@/features/orders/payment/refusedPayment'
import { toast } from '@/platform/feedback'
import { isAnyOf, PayStatus } from './codes'

async function isOrderPaid(id: Id) {
  const { data } = await apiRequest('getOrderDetail', { id, noMessage: true })
  return isAnyOf(data?.pay_status, PayStatus.paid, PayStatus.depositPaid)
}

/** Resolves with whether the order was paid; the user has been told of any other end. */
export async function payMedicineOrder(id: Id, method: WechatPayMethod = 'app_wechat') {
  const answer = await apiRequest('payOrder', { id, method }).catch(explainRefusedPayment)
  if (!answer) return false

  const outcome = await payWithWechat(answer.data?.wechat, () => isOrderPaid(id))
  if (outcome !== 'success') toast(unpaidText(outcome))
  return outcome === 'success'
}
