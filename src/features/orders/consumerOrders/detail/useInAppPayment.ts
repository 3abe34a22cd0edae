import { computed, reactive, ref, toRef } from 'vue'
import { apiRequest, tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { openConsumerOrders } from '@/features/orders/medicineOrders/openMedicineOrders'
import { pay } from '@/features/orders/payment/pay'
import { toast, toastSuccess } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { recordOf } from '../answers'
import { isPaidOrder } from '../statuses'

const OPEN_LIST_AFTER_MS = 1200

/** Pays an order through WeChat without leaving for the mini program, and then opens the order list. */
export function useInAppPayment(order: { id: () => string; productId: () => string | undefined }) {
  const busy = useBusy()
  const page = useLeave()
  const paidId = ref<string>()
  // The order is not loaded again after its payment, so its status still asks for one.
  const isPaid = computed(() => paidId.value === order.id())
  let payMethods = ''

  async function fetchMallPayMethods() {
    const product_id = order.productId()
    const answer = product_id ? await tryRequest('getMallUserPayMethods', { product_id }) : undefined
    payMethods = answer?.data?.pay_methods ?? ''
  }

  function finish(id: string) {
    paidId.value = id
    toastSuccess('支付成功')
    page.after(OPEN_LIST_AFTER_MS, openConsumerOrders)
  }

  async function payMallOrderInApp() {
    const id = order.id()
    if (!payMethods) await whileHere(fetchMallPayMethods())
    if (!payMethods) return toast('暂无可用支付方式')

    const paid = await pay({
      request: () => apiRequest('payMallOrder', { id, pay_provider: payMethods }),
      // Staff pay here too, and they may not read the order by the buyer's own entry.
      isPaid: async () => isPaidOrder(recordOf(await apiRequest('getManagerMallOrderDetail', { id, noMessage: true }))),
    })
    if (paid) finish(id)
  }

  const start = () => isPaid.value || busy.run(payMallOrderInApp)
  return reactive({ active: toRef(busy, 'active'), isPaid, fetchMallPayMethods, start })
}
