import { computed, reactive, ref, toRef } from 'vue'
import { apiRequest, tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { usePageTimer } from '@/composables/usePageTimer'
import { ORDER_LIST_PATH } from '@/features/orders/medicineOrders/openMedicineOrders'
import { isPayable } from '@/features/orders/payment/paymentRequest'
import { payWithWechat, unpaidText } from '@/features/orders/payment/payWithWechat'
import { explainRefusedPayment } from '@/features/orders/payment/refusedPayment'
import { toast, toastSuccess } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { recordOf } from '../answers'

const OPEN_LIST_AFTER_MS = 1200

async function isOrderPaid(id: string) {
  const { order_status } = recordOf(await apiRequest('getMallOrderDetail', { id, noMessage: true }))
  return Boolean(order_status) && order_status !== 'pending_payment' && order_status !== 'closed'
}

/** Pays an order through WeChat without leaving for the mini program, and then opens the order list. */
export function useInAppPayment(order: { id: () => string; productId: () => string | undefined }) {
  const busy = useBusy()
  const timers = usePageTimer()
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
    storage.set('orderListMode', 'civilian')
    storage.set('openCivilianOrderList', '1')
    timers.after(OPEN_LIST_AFTER_MS, () => toPath(ORDER_LIST_PATH))
  }

  async function payMallOrderInApp() {
    const id = order.id()
    if (!payMethods) await fetchMallPayMethods()
    if (!payMethods) return toast('暂无可用支付方式')

    const answer = await apiRequest('payMallOrder', { id, pay_provider: payMethods }).catch(explainRefusedPayment)
    if (!answer) return
    if (!isPayable(answer.data?.wechat)) return toast('支付参数异常')

    const outcome = await payWithWechat(answer.data.wechat, () => isOrderPaid(id))
    if (outcome === 'success') finish(id)
    else if (outcome !== 'failure') toast(unpaidText(outcome))
  }

  const start = () => isPaid.value || busy.run(payMallOrderInApp)
  return reactive({ active: toRef(busy, 'active'), isPaid, fetchMallPayMethods, start })
}
