import type { Id } from '@/api/types/common'
import type { WechatPayMethod } from '@/api/types/payment'
import { apiRequest } from '@/common/request'
import { payWithWechat } from '@/features/orders/payment/payWithWechat'
import { explainRefusedPayment } from '@/features/orders/payment/refusedPayment'
import { toast } from '@/platform/feedback'

/** Resolves with whether the order was paid; the user has been told of any other end. */
export async function payMedicineOrder(id: Id, method: WechatPayMethod = 'app_wechat') {
  const answer = await apiRequest('payOrder', { id, method }).catch(explainRefusedPayment)
  if (!answer) return false

  const isPaid = (await payWithWechat(answer.data?.wechat)) === 'success'
  if (!isPaid) toast('取消支付')
  return isPaid
}
