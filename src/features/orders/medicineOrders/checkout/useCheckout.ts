/*
 * Drives the checkout from the price preview to a placed and, where due, paid order. The query
 * becomes a purchase, the purchase a preview, and confirming sends the order with the address and
 * remark on screen. `stage` decides what the single button does: before the order it confirms or
 * leads to a doctor, afterwards it pays the same order again or opens the list.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { AddressRecord } from '@/api/types/address'
import type { Id } from '@/api/types/common'
import { requireUnchanged } from '@/common/changedMeanwhile'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { usePageReturn } from '@/composables/usePageShow'
import { useResourceOnce } from '@/composables/useResource'
import { placeOrder } from '@/features/orders/placement/placeOrder'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { ignoreApiError } from '@/utils/failure'
import { payMode, previewAmounts } from '../amounts'
import { isUnpaidOnline } from '../codes'
import { findDoctorForRecipe } from '../findDoctor'
import { MedicineTab, openMedicineOrders } from '../openMedicineOrders'
import { useMedicinePayment } from '../useMedicinePayment'
import { confirmationParams, previewParams, readPurchase, type CheckoutQuery, type Purchase } from './purchase'

/** The stage never returns to "preview", so the page orders only once, whatever happens after the confirmation. */
type Stage = { name: 'preview' } | { name: 'unpaid'; orderId: Id } | { name: 'done' }

export function useCheckout(query: CheckoutQuery) {
  const stage = ref<Stage>({ name: 'preview' })
  // Laid over the preview's address field by field, so with preview id 1 and picked id 2 the
  // address has id 2.
  const picked = ref<AddressRecord>()
  const remark = ref('')
  const choosingAddress = ref(false)
  const busy = useBusy()
  const page = useLeave()

  const fetchPreview = async (purchase: Purchase, options?: { noMessage: true }) =>
    (await apiRequest('createOrder', { ...previewParams(purchase, query), ...options })).data

  const offer = useResourceOnce(async function previewMedicineOrder() {
    const purchase = await readPurchase(query)
    // With nothing to buy there is no preview request, no offer and so no button.
    if (!purchase.lines.length) return
    const preview = await fetchPreview(purchase)
    return preview && { purchase, preview }
  })

  // The customer may come back from the doctor, from binding a phone, or on the next day, to other prices.
  usePageReturn(() => stage.value.name === 'preview' && offer.renew())

  // The customer's own choice outlasts that.
  const address = computed((): Partial<AddressRecord> => ({ ...offer.data?.preview.address, ...picked.value }))

  // Fills an empty remark only; a renewed preview leaves typed text alone.
  watch(
    () => offer.data?.preview,
    (preview) => (remark.value ||= preview?.remark ?? ''),
  )

  function finish() {
    stage.value = { name: 'done' }
    return page.now(() => openMedicineOrders(MedicineTab.all))
  }

  const payment = useMedicinePayment(finish)

  async function pay(orderId: Id) {
    // Set before paying, so a payment that fails or is dropped leaves the button on this order id
    // instead of on a new order.
    stage.value = { name: 'unpaid', orderId }
    if (page.isOnTop()) await payment.take(orderId)
  }

  /** The server orders at the prices of the moment. WeChat shows them before it is paid, the courier only at the door. */
  async function checkPrice({ purchase, preview }: NonNullable<typeof offer.data>) {
    if (payMode(preview) === 'online_pay') return
    const latest = await whileHere(withLoading(() => fetchPreview(purchase, { noMessage: true }).catch(ignoreApiError)))
    const current = latest && { purchase, preview: latest }
    requireUnchanged(offer, current, ({ preview }) => previewAmounts(preview), '订单金额已更新，请核对后再确认')
  }

  async function confirmMedicineOrder(shown: NonNullable<typeof offer.data>) {
    const { purchase } = shown
    // Without a saved address the chooser opens and nothing is sent; the customer has to confirm
    // again afterwards.
    if (!address.value.id) return void (choosingAddress.value = true)
    await checkPrice(shown)

    // Built after the price check, which may take a while, so it carries the address and remark of
    // this moment.
    const confirmation = { ...confirmationParams(purchase, query), address: address.value, remark: remark.value }
    const order = await placeOrder({
      list: 'medicine',
      async send() {
        return (await withLoading(() => apiRequest('editOrder', confirmation))).data ?? {}
      },
    })
    // A reply without data becomes {}, which fails `isUnpaidOnline` and so ends in the order list.
    await (isUnpaidOnline(order) && order.order_id ? pay(order.order_id) : finish())
  }

  // Undefined until an offer is there, and for a recipe status that is neither approved nor
  // pending; `proceed` then does nothing.
  const button = computed(() => {
    const { value: now } = stage
    const { data } = offer
    if (now.name === 'unpaid') return { label: '重新支付', task: () => pay(now.orderId) }
    if (now.name === 'done') return { label: '查看订单', task: finish }
    if (!data) return undefined

    const { preview, purchase } = data
    // A missing or empty status counts as approved, so such goods can be ordered at once.
    const recipeStatus = preview.recipe_status || 'approved'
    if (recipeStatus === 'approved') return { label: '确认订单', task: () => confirmMedicineOrder(data) }
    if (recipeStatus !== 'pending') return undefined
    return { label: '问诊开方', task: () => findDoctorForRecipe(preview.items, purchase.recipe) }
  })

  return reactive({
    offer,
    address,
    remark,
    choosingAddress,
    button,
    busy,
    isPlaced: computed(() => stage.value.name !== 'preview'),
    proceed: () => busy.run(async () => button.value?.task()),
    chooseAddress: (chosen: AddressRecord) => (picked.value = chosen),
  })
}
