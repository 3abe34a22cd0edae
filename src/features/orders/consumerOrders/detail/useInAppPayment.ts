import { computed, reactive, toRef } from 'vue'
import { apiRequest, tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { openConsumerOrders } from '@/features/orders/medicineOrders/openMedicineOrders'
import { REFUSED } from '@/features/orders/payment/refusal'
import { usePayment } from '@/features/orders/payment/usePayment'
import { toast, toastSuccess } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { recordOf } from '../answers'
import { isPaidOrder } from '../statuses'

const OPEN_LIST_AFTER_MS = 1200

/** Pays an order through WeChat without leaving for the mini program, and then opens the order list. */
export function useInAppPayment(order: { id: () => string; productId: () => string | undefined }) {
  const busy = useBusy()
  const page = useLeave()
  let payMethods = ''

  const payment = usePayment(
    (id) => ({
      bill: `mallOrder:${id}`,
      request: () => apiRequest('payMallOrder', { id, pay_provider: payMethods, noMessageFor: [REFUSED] }),
      // Staff pay here too, and they may not read the order by the buyer's own entry.
      isPaid: async () => isPaidOrder(recordOf(await apiRequest('getManagerMallOrderDetail', { id, noMessage: true }))),
    }),
    function finish(id) {
      if (id !== order.id()) return
      toastSuccess('支付成功')
      page.after(OPEN_LIST_AFTER_MS, openConsumerOrders)
    },
  )
  // The order is not loaded again after its payment, so its status still asks for one.
  const isPaid = computed(() => payment.isPaid(order.id()))

  async function fetchMallPayMethods() {
    const product_id = order.productId()
    const answer = product_id ? await tryRequest('getMallUserPayMethods', { product_id }) : undefined
    payMethods = answer?.data?.pay_methods ?? ''
  }

  async function payMallOrderInApp() {
    const id = order.id()
    // Covered: the verification desk shows the order in a dialog, after which WeChat would still open.
    if (!payMethods) await whileHere(withLoading(fetchMallPayMethods))
    if (!payMethods) return toast('暂无可用支付方式')
    await payment.take(id)
  }

  const start = () => isPaid.value || busy.run(payMallOrderInApp)
  return reactive({ active: toRef(busy, 'active'), isPaid, fetchMallPayMethods, start })
}
