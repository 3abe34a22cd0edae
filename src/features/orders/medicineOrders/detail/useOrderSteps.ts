/*
 * Carries out the customer's steps on an order, from paying and confirming to cancelling,
 * receiving and deleting. `take` looks a step up by the name that `orderActions` gives its button.
 * The order belongs to the caller and changes only through `show` and `reload`, while the
 * modifyOrder event carries news to other pages. `take`, `cancel` and `remove` share one busy
 * guard; `changeAddress` stays outside it.
 */
import { computed, reactive, ref, type Ref } from 'vue'
import type { AddressRecord } from '@/api/types/address'
import type { MedicineOrderRecord, RefundReason } from '@/api/types/order'
import { apiRequest, takeOwnStep, takeStep } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { usePageReturn } from '@/composables/usePageShow'
import { emit } from '@/platform/events'
import { confirm, toastSuccess } from '@/platform/feedback'
import { goBack, hasPreviousPage, toPath } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { ignoreApiError } from '@/utils/failure'
import { checkOrder } from '../checkOrder'
import { isUnpaidOnline, OrderStatus, wasReceived } from '../codes'
import { findDoctorForOrder } from '../findDoctor'
import { MedicineTab, openMedicineOrders } from '../openMedicineOrders'
import { useMedicinePayment } from '../useMedicinePayment'
import { isConfirmed, type OrderAction } from './rules'

/**
 * One value serves the toast and the wait, so the masked toast covers the page until it is left.
 */
const LEAVE_AFTER_MS = 1000
const PARTING_TOAST = { duration: LEAVE_AFTER_MS, mask: true }

/**
 * Code 5, cancelled by the pharmacy, does not count as the customer's own cancellation.
 */
const wasCancelled = ({ order_status }: MedicineOrderRecord) => order_status === OrderStatus.cancelled

interface Options {
  reload: () => Promise<void>
  show: (order: MedicineOrderRecord) => void
  /** The customer confirms an order that staff placed for them. */
  confirmsForStaff: boolean
}

/** What the customer can do with an order. One step runs at a time. */
export function useOrderSteps(order: Readonly<Ref<MedicineOrderRecord>>, { reload, show, confirmsForStaff }: Options) {
  const id = computed(() => order.value.order_id ?? '')
  const busy = useBusy()
  const leave = useLeave()
  const choosingAddress = ref(false)
  const cancelling = ref(false)
  // Held apart from the order, which every reload replaces.
  const typedRemark = ref<string>()
  // With `??` an emptied text stays empty, so the customer can clear the remark; `||` would bring
  // the order's old one back.
  const remark = computed({
    get: () => typedRemark.value ?? order.value.remark ?? '',
    set: (text) => (typedRemark.value = text),
  })

  function reportUpdate() {
    emit('modifyOrder', id.value, 'updateOrder')
    return reload()
  }

  /** For `takeStep`: whether the order has moved on, which then shows. */
  const isNow = (isTaken: (order: MedicineOrderRecord) => boolean) =>
    checkOrder(id.value, (now) => {
      // Shown before the test, so the page has the server's record even if the step was not taken.
      show(now)
      return isTaken(now)
    })

  const payment = useMedicinePayment(reportUpdate)
  const pay = () => payment.take(id.value)

  // The server may have booked the payment meanwhile, or a doctor may have prescribed the goods.
  usePageReturn(() => {
    const isWaiting = isUnpaidOnline(order.value) || order.value.order_status === OrderStatus.awaitingPrescription
    // A reload during a step would replace the order that the step still reads.
    if (isWaiting && !busy.active) void reload()
  })

  async function confirmOrder() {
    const { address } = order.value
    if (!address?.address) return void (choosingAddress.value = true)
    if (!(await confirm({ content: '确认此订单？' }))) return

    const body = { order_id: id.value, address, remark: remark.value }
    // Yields the order as it stands after confirming. The staff branch must reload before it reads
    // `order.value`, or the old record would hide that a payment is due; the other takes the
    // reply, or the shown order if the reply has no data.
    const confirmed = await withLoading(() =>
      confirmsForStaff
        ? takeOwnStep('c_confirmOrder', { id: id.value, ...body }, isNow(isConfirmed))
            .then(reload)
            .then(() => order.value)
        : takeOwnStep('editOrder', body, isNow(isConfirmed)).then(({ data }) => data ?? order.value),
    )

    // The staff branch has already reloaded. This one is not awaited, so the payment need not wait
    // for it.
    if (!confirmsForStaff) void reload()
    if (isUnpaidOnline(confirmed)) return leave.now(pay)
    emit('modifyOrder', id.value)
    await leave.now(() => openMedicineOrders(MedicineTab.all))
  }

  async function cancel(reason: string) {
    await withLoading(() => takeStep('cancelOrder', { id: id.value, cancel_reason: reason }, isNow(wasCancelled)))
    toastSuccess('操作成功')
    // A rejected request never gets here, so `cancelling` stays true and the customer can try
    // again.
    cancelling.value = false
    await reportUpdate()
  }

  async function remove() {
    if (!(await confirm({ title: '提示', content: '确定删除订单吗？' }))) return
    await apiRequest('delOrder', { id: id.value })
    toastSuccess('删除成功', PARTING_TOAST)
    emit('modifyOrder', id.value, 'delOrder')
    leave.after(LEAVE_AFTER_MS, () => hasPreviousPage() && goBack())
  }

  async function receive() {
    if (!(await confirm({ title: '提示', content: '您已收到药品了吗？' }))) return
    await withLoading(() => takeStep('takeOverOrder', { id: id.value }, isNow(wasReceived)))
    toastSuccess('操作成功', PARTING_TOAST)
    emit('modifyOrder', id.value, 'updateOrder')
    // With no page to go back to, the received order is reloaded; `remove` has no such fallback,
    // as its order is gone.
    leave.after(LEAVE_AFTER_MS, () => (hasPreviousPage() ? goBack() : reload()))
  }

  /** Runs beside the steps: a payment may wait for WeChat for long. */
  async function changeAddress({ name, phone, region, address }: AddressRecord) {
    // The picked record's own id is left out: spread after the order's id in the request below, it
    // would overwrite it.
    const receiver = { name, phone, region, address }
    await withLoading(() => apiRequest('editOrderAddress', { id: id.value, ...receiver }))
    // A confirmation sends the address shown here, and the reload may fail.
    show({ ...order.value, address: { ...order.value.address, ...receiver } })
    await reload()
  }

  const openAfterSale = (query: { step: 1; reason?: RefundReason } | { step: 2 }) =>
    toPath('/pages/mine/subPackages/afterSale/index', { ...query, orderId: id.value })

  useAppEvent('updateOrderAfterSaleState', reload)

  // confirm and confirmAndPay share one function, since `confirmOrder` itself goes on to pay if
  // the outcome is unpaid online.
  const actions: Record<OrderAction, () => Promise<unknown>> = {
    pay,
    receive,
    confirm: confirmOrder,
    confirmAndPay: confirmOrder,
    // Only opens the dialog and ends, which frees the busy guard for the `cancel` below that
    // brings the reason.
    cancel: async () => (cancelling.value = true),
    findDoctor: () => findDoctorForOrder(order.value),
    review: () => toPath('/pages/mine/subPackages/myInfo/evaluate', { id: id.value }),
  }

  return reactive({
    busy: computed(() => busy.active),
    choosingAddress,
    cancelling,
    remark,
    openAfterSale,
    take: (action: OrderAction) => busy.run(actions[action]),
    cancel: (reason: string) => busy.run(() => cancel(reason)),
    remove: () => busy.run(remove),
    changeAddress: (address: AddressRecord) => changeAddress(address).catch(ignoreApiError),
  })
}
