import { computed, reactive, ref, watch } from 'vue'
import type { MedicineOrderRecord } from '@/api/types/order'
import { requireUnchanged } from '@/common/changedMeanwhile'
import { getAppDisplayName } from '@/common/editions'
import { takeStep } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { isAnyOf, OrderStatus } from '@/features/orders/medicineOrders/codes'
import { fetchStoreOrder } from '@/features/orders/medicineOrders/list/rowUpdates'
import { setMpShare } from '@/features/sharing/share/mpShare'
import { createSceneCode, JUMPER_PAGE } from '@/features/sharing/share/sceneCodes'
import { emit } from '@/platform/events'
import { toast } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { ignoreApiError } from '@/utils/failure'
import { withQuery } from '@/utils/url'
import { required } from '../forms/required'
import { storeActions, type OrderEntry, type StoreAction } from './actions'
import { confirmForCustomer, confirmForPharmacy, mayReviewOrders } from './confirmations'
import { useShipping } from './useShipping'

/** One order and what staff can do to it. `pharmacyId` stands in when the order names no pharmacy. */
export function useStoreOrder(id: string, entry: OrderEntry, pharmacyId = '') {
  const order = useResource(async () => required(await fetchStoreOrder(required(id))), { onReturn: 'load' })
  const busy = useBusy()
  const cancelling = ref(false)
  const cancelReason = ref('')
  const sharing = ref(false)
  const sharePath = ref('')

  const mayReview = computed(() => {
    const { pharmacy_id, pharmacy } = order.data ?? {}
    return mayReviewOrders(pharmacy_id || pharmacy?.id || pharmacyId)
  })
  const actions = computed(() => (order.data ? storeActions(order.data, entry, mayReview.value) : []))

  // What staff are about to cancel has moved on: they must see that first.
  watch(
    () => order.data?.status,
    () => (cancelling.value = false),
  )

  async function announce(action?: 'updateOrder') {
    await order.load()
    // After a failed reload, drop the stale order: its buttons would repeat the step just taken.
    if (order.failed) order.data = undefined
    emit('modifyDrugOrder', id, action)
  }

  function show(found: MedicineOrderRecord) {
    order.set(found)
    emit('modifyDrugOrder', id)
  }

  /** An order that has moved on takes the place of the one on screen; else whatever was typed for it stays. */
  async function look() {
    const found = await fetchStoreOrder(id, { noMessage: true })
    if (found && found.status !== order.data?.status) show(found)
    return found
  }

  async function confirmOrder() {
    const allowed = !entry.fromSalesLog || mayReview.value
    if (await confirmForPharmacy(id, { allowed, look })) await announce('updateOrder')
  }

  async function confirmInCustomersName() {
    if (await confirmForCustomer(id, order.data?.pharmacy_id || pharmacyId, look)) await announce('updateOrder')
  }

  async function share() {
    const scene = await whileHere(
      createSceneCode(withQuery('pages/mine/myOrders/detail', { id, need_customer_confirm: 1 })),
    )
    if (!scene) return toast('分享失败，请重试')
    const first = order.data?.items?.[0]
    sharePath.value = withQuery(`/${JUMPER_PAGE}`, { scene })
    setMpShare({
      title: first?.title || getAppDisplayName(),
      path: sharePath.value,
      imageUrl: first?.medicine_set?.images?.[0] ?? '',
    })
    sharing.value = true
  }

  const shipping = useShipping(id, () => order.data, look, announce)

  async function isCancelled() {
    const { cancelled, cancelledByPharmacy, refunded } = OrderStatus
    return isAnyOf((await look())?.order_status, cancelled, cancelledByPharmacy, refunded)
  }

  /**
   * The server also cancels an order whose parcel is on its way. A colleague may have sent that off meanwhile, and so may
   * an earlier step whose answer got lost.
   */
  async function cancelOrder() {
    const current = await whileHere(fetchStoreOrder(id, { noMessage: true }).catch(ignoreApiError))
    requireUnchanged({ data: order.data, set: show }, current, ({ status }) => status, '订单状态已更新，请核对后再操作')
    await takeStep('cancelStoreOrder2', { id, cancel_reason: cancelReason.value }, isCancelled)
    cancelling.value = false
    emit('modifyDrugOrder', id, 'updateOrder')
  }

  const cancel = useSubmit({
    send: cancelOrder,
    doneText: '操作成功',
    leaveAfterMs: 1000,
  })

  const steps: Record<StoreAction, () => Promise<unknown>> = {
    confirm: confirmOrder,
    confirmForCustomer: confirmInCustomersName,
    ship: shipping.start,
    cancel: async () => (cancelling.value = true),
    share,
  }
  const isBlocked = computed(() => busy.active || shipping.submit.active || cancel.active || cancel.done)

  const take = (action: StoreAction) => isBlocked.value || busy.run(steps[action])

  // In silence: the shipping form stays open for whoever had to sign in again to send it.
  useAppEvent('loginUpdata', order.renew)

  return reactive({ order, actions, isBlocked, take, shipping, cancelling, cancelReason, cancel, sharing, sharePath })
}
