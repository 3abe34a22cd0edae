import type { Id } from '@/api/types/common'
import type { MallOrderRecord } from '@/api/types/mallOrder'
import { apiRequest } from '@/common/request'
import { recordOf } from '@/features/orders/consumerOrders/answers'
import { alert } from '@/platform/feedback'

const isHandedOver = ({ pickup_status, order_status }: MallOrderRecord) =>
  pickup_status === 'verified' || order_status === 'pending_evaluation' || order_status === 'completed'

/**
 * Redeems a pickup code by a step. After a lost answer its order turns out to be handed over, but so it does when a
 * colleague was faster. Staff are then told who it was, so that nobody gets the goods twice.
 */
export async function redeemPickup(
  orderId: Id | undefined,
  step: (isTaken: () => Promise<boolean>) => Promise<unknown>,
  tellDone: () => unknown,
) {
  let found: MallOrderRecord | undefined
  await step(async () => {
    if (!orderId) return false
    found = recordOf(await apiRequest('getManagerMallOrderDetail', { id: orderId, noMessage: true }))
    return isHandedOver(found)
  })
  if (!found) return tellDone()
  const verifier = found.verifier_name ? `，核销人：${found.verifier_name}` : ''
  void alert({ title: '提示', content: `该订单已核销成功${verifier}。如果商品已经取走，请勿重复交付。` })
}
