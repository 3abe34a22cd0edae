/*
 * Drives the order detail page: takes the order id and the audience from the page query, loads the
 * order as a view and offers payment through the mini program. Each load lands in `order.data`,
 * where a watcher may start the payment by itself, once. The payment reloads the same detail, so
 * the page and the payment share one order.
 */
import { watch } from 'vue'
import type { RefundReason } from '@/api/types/order'
import { apiRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useLeave } from '@/composables/useLeave'
import { usePageQuery } from '@/composables/usePageQuery'
import { alert } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { isTrue } from '@/utils/loose'
import { errorText, recordOf } from '../answers'
import { useDetail } from '../useDetail'
import { MISSING_ORDER, ORDER_NOT_LOADED, type Audience } from './rules'
import { useMiniProgramPayment } from './useMiniProgramPayment'
import { toMallOrderView } from './view'

export function useOrderDetailPage() {
  const query = usePageQuery<'id' | 'code' | 'type' | 'autoPay'>()
  // With neither `id` nor `code` this is '', and `useDetail` toasts the missing-id text instead of
  // fetching.
  const orderId = query.id || query.code || ''
  const audience: Audience = query.type === 'pickupOrder' ? 'staff' : 'customer'
  const source = audience === 'staff' ? 'getOrderDetailsManagementSide' : 'getMallOrderDetail'
  const page = useLeave()
  let awaitsAutoPay = isTrue(query.autoPay)

  const fetchOrder = async (id: string) =>
    toMallOrderView(recordOf(await apiRequest(source, { id, noMessageFor: ['refused', 'dropped'] })))

  const order = useDetail({
    id: () => orderId,
    missingIdText: MISSING_ORDER,
    fetch: fetchOrder,
    // Whose session has just ended is on the way to the login page.
    onFailure: (error) =>
      isSignedIn() && page.now(() => alert({ title: '提示', content: errorText(error, ORDER_NOT_LOADED) })),
  })
  const payment = useMiniProgramPayment({
    id: orderId,
    // Fetches apart from `order.data`, so the check leaves the screen alone. Settled means no
    // longer payable, which a closed order is too.
    isSettled: async () => !(await fetchOrder(orderId)).canPay,
    reload: order.load,
  })

  watch(
    () => order.data,
    (view) => {
      // The flag survives a view that cannot be paid, so a later load may still start the payment.
      if (!awaitsAutoPay || !view?.canPay) return
      // Cleared before the start, because a reload after the payment changes `order.data` and runs
      // this watcher again.
      awaitsAutoPay = false
      void page.now(payment.start)
    },
  )
  order.open()

  const applyForAfterSale = (reason?: RefundReason) => toPath('/pages/order/civilianAfterSale', { orderId, reason })

  return { order, audience, payment, applyForAfterSale }
}
