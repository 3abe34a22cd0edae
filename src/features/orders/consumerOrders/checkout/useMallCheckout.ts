/*
 * Runs the checkout page, from a stored draft to one created order. The form collects address,
 * contact, coupon and remark; amounts and coupon label follow from it. Submitting first checks for
 * a refusal, then reminds of an unused coupon, and only then creates the order. Once the order
 * exists, it is remembered in placed, and the main button changes from submitting to viewing it,
 * so a second tap does not order again.
 */
import { computed, reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { useResource } from '@/composables/useResource'
import { openConsumerOrders } from '@/features/orders/medicineOrders/openMedicineOrders'
import { placeOrder } from '@/features/orders/placement/placeOrder'
import { toast, toastSuccess } from '@/platform/feedback'
import { redirectTo } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { withLoading } from '@/platform/withLoading'
import { asRecord, asText } from '@/utils/loose'
import { formatPriceYuan } from '@/utils/money'
import { fetchUsableCoupons } from './coupons'
import { NO_ADDRESS, orderAmounts, orderRefusal, orderRequest, type Draft, type OrderForm } from './order'
import { useDeliveryAddress, usePickupStore } from './useDelivery'

/** Turns a draft into one order. */
export function useMallCheckout(draft: Draft) {
  const form = reactive<OrderForm>({ pickupContact: { name: '', phone: '' }, remark: '' })
  const openSheet = reactive({ address: false, coupons: false, couponReminder: false })
  const pickAddress = useDeliveryAddress(form)
  const pickupStore = usePickupStore(draft)
  const usable = useResource(() => fetchUsableCoupons(draft))
  const submitting = useBusy()
  const placed = ref<{ id?: Id }>()
  const page = useLeave()

  const coupons = computed(() => usable.data ?? [])
  const amounts = computed(() => orderAmounts(draft, form.coupon))
  // Loading and failure come before the choice, so a list being fetched again hides the discount
  // for that time. The amount shown is the discount as applied, capped at the goods amount.
  const couponLabel = computed(() => {
    if (usable.loading) return '加载中...'
    if (usable.failed) return '加载失败，点击重试'
    if (form.coupon) return `-${formatPriceYuan(amounts.value.couponDiscount)}`
    return coupons.value.length ? '待选择' : '无可用'
  })

  // After a failed load the tap retries instead of opening the sheet. With no coupons the sheet
  // stays closed.
  function chooseCoupon() {
    if (usable.failed) void usable.load()
    else openSheet.coupons = coupons.value.length > 0
  }

  async function createCivilianOrder() {
    const answer = await placeOrder({
      list: 'civilian',
      send: () => withLoading(() => apiRequest('createMallUserOrder', orderRequest(draft, form))),
    })
    // The answer may name no id although the order exists.
    placed.value = { id: answer.data?.id ?? answer.data?.order_id ?? asText(asRecord(answer).id) }
    // The draft is dropped only after the order is made; if placing it throws, the draft remains
    // for another attempt.
    storage.remove('civilian_order_draft')
    // A page covered by another does not navigate. The toast is the fallback for an order without
    // an id or a redirect that did not succeed.
    if (page.isOnTop() && !(await openPlacedOrder())) toastSuccess('订单创建成功')
  }

  async function openPlacedOrder() {
    const id = placed.value?.id
    return id && redirectTo('/pages/order/civilianOrderDetail', { id })
  }

  async function submitCivilianOrder() {
    const refusal = orderRefusal(draft, form)
    // The sheet opens in addition to the toast, since the next line returns for this refusal as
    // well.
    if (refusal === NO_ADDRESS) openSheet.address = true
    if (refusal) return toast(refusal)

    // A failed load counts as well, because the customer could not see whether there was a coupon.
    // The reminder ends this run; ordering goes on through orderWithoutCoupon.
    const overlooksCoupon = (usable.failed || coupons.value.length > 0) && !form.coupon
    if (overlooksCoupon) openSheet.couponReminder = true
    else await createCivilianOrder()
  }

  // Another page may have covered this one just as the order was made, so it still stands here afterwards.
  const button = computed(() =>
    placed.value
      ? { label: '查看订单', task: async () => (await openPlacedOrder()) || openConsumerOrders() }
      : { label: '提交订单', task: submitCivilianOrder },
  )

  return reactive({
    form,
    openSheet,
    pickupStore,
    usable,
    coupons,
    couponLabel,
    amounts,
    submitting,
    button,
    pickAddress,
    chooseCoupon,
    // The task is looked up at the moment of the tap, so it follows the state of placed.
    proceed: () => submitting.run<unknown>(button.value.task),
    // Skips the refusal check, which has passed by the time the reminder opens. It shares the busy
    // state with proceed.
    orderWithoutCoupon: () => submitting.run(createCivilianOrder),
  })
}
