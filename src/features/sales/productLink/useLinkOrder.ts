/*
 * Prices a product link's package as an order, finds the delivery address and the person it is
 * for, then either confirms the order or, if an item needs a prescription, creates one and goes on
 * to a doctor's chat. Address and person are loaded again each time the page shows, which picks up
 * what their forms have saved. `submit` checks these records, sends through `placeOrder` and runs
 * the step that comes back. Once `followUp` is set, the page neither reloads nor orders again.
 */
import { computed, ref, shallowRef } from 'vue'
import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { usePageShow } from '@/composables/usePageShow'
import { useResource, useResourceOnce } from '@/composables/useResource'
import { openChatWithGroup } from '@/features/health/doctors/doctorChat'
import { skillGroupOfProduct } from '@/features/health/doctors/onlineDoctors'
import { MedicineTab, openMedicineOrders } from '@/features/orders/medicineOrders/openMedicineOrders'
import { CUSTOMER_ORDER_PATH } from '@/features/orders/medicineOrders/paths'
import { placeOrder } from '@/features/orders/placement/placeOrder'
import { SalesPath } from '@/features/sales/paths'
import { toast } from '@/platform/feedback'
import { redirectTo, toPath } from '@/platform/navigation'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { ApiError, ignoreApiError } from '@/utils/failure'
import { asList } from '@/utils/loose'
import { newestOf, packageOf } from './linkOrder'

const TOAST_MS = 2000
const BEFORE_LEAVING_MS = 1000

/** The buyer's order of a product link's package. */
export function useLinkOrder(quote_id: number, product_link_id?: Id) {
  const remark = ref('')
  const page = useLeave()
  const busy = useBusy()

  const order = useResourceOnce(async () => {
    const { data } = await apiRequest('createOrder', { medicines: [{ num: 1, quote_id }] })
    // `packageOf` reads the package off the first item; without one its `quote_id` would become
    // NaN, so an empty order counts as a failure.
    if (!data?.items?.length) throw new ApiError('订单没有商品')
    remark.value = data.remark ?? ''
    return data
  })
  const goods = computed(() => packageOf(order.data ?? {}))
  // Asked for right away and awaited only in `openChat`. Its API errors are dealt with here,
  // because the chat can also open without a group.
  const group = skillGroupOfProduct(quote_id, { isPackage: false }).catch(ignoreApiError)

  /** The address form has stored a new address for this order. It does not become the buyer's default. */
  let hasNewAddress = false
  useAppEvent('updata', () => (hasNewAddress = true))
  const address = useResource(
    async () => {
      const addresses = asList((await apiRequest('userAddressList')).data)
      // The default address wins until the form reports a new one; from then on the highest id
      // does, so of 4, 9 and 7 it is 9. An empty list gives undefined, which counts as missing.
      return (!hasNewAddress && addresses.find(({ is_default }) => is_default)) || newestOf(addresses)
    },
    { immediate: false },
  )
  const person = useResource(
    async () => {
      const { data } = await apiRequest('getProductLink', { quote_id })
      // A record without a name counts as no person yet, so that the person form is offered.
      return data?.name ? data : undefined
    },
    { immediate: false },
  )

  /** Set once something has been ordered, for the person and the address on the page. Another tap then runs only this. */
  const followUp = shallowRef<() => unknown>()

  const openAddressForm = () => toPath(SalesPath.buyerAddress, { id: hasNewAddress ? address.data?.id : undefined })
  const openPersonForm = () => toPath(SalesPath.buyerPerson, { quote_id })
  // The address has to stay first: `submit` takes only the first entry when no prescription is
  // needed.
  const forms = [
    { record: address, open: openAddressForm, offered: false },
    { record: person, open: openPersonForm, offered: false },
  ]

  // Each missing form opens by itself only once; otherwise the buyer could never go back past this page.
  usePageShow(async () => {
    if (followUp.value) return
    await Promise.all([address.load(), person.load()])
    // A record that failed or is still loading is not known to be missing, so its form stays
    // closed.
    const missing = forms.find(({ record, offered }) => !offered && !record.data && !record.failed && !record.loading)
    // The buyer may have moved on while the two requests ran, and a form must not open over
    // another page.
    if (!missing || !page.isOnTop()) return
    missing.offered = true
    await missing.open()
  })

  async function sendOrder() {
    const { data } = await apiRequest('userConfirmOrder', {
      agent_buy: false,
      need_customer_confirm: false,
      student_id: null,
      source_product_link: true,
      address: address.data,
      remark: remark.value,
      medicines: goods.value.ordered,
      amount: 1,
    })
    toast('下单成功', { duration: TOAST_MS })
    const id = data?.order_id
    const openOrder = () =>
      id ? redirectTo(CUSTOMER_ORDER_PATH, { id }) : openMedicineOrders(MedicineTab.all, 'redirectTo')
    // Set before the delay starts, so a tap during that second opens this order and does not send
    // a second one. Nothing is returned, which leaves `submit` without a next step: the timer does
    // the leaving.
    followUp.value = openOrder
    page.after(BEFORE_LEAVING_MS, openOrder)
  }

  async function requestPrescription() {
    const { id: member_id, image_ids } = person.data ?? {}
    const { data } = await apiRequest('createPrescription', {
      image_ids: asList(image_ids),
      family_member_id: member_id,
      medicines: goods.value.ordered,
      address_id: address.data?.id,
      product_link_id,
    })
    toast('处方创建成功', { duration: TOAST_MS })
    const openChat = async () => {
      const id = (await whileHere(group))?.id
      await openChatWithGroup({ recipe_id: data?.id, member_id }, id ? { id } : undefined)
    }
    followUp.value = () => withLoading(openChat)
    // Unlike `sendOrder`, this returns the step, so `submit` opens the chat without the delay. If
    // the chat fails to open, the next tap tries only that again.
    return followUp.value
  }

  async function submit() {
    if (followUp.value) return followUp.value()
    if (!order.data) return
    const { needsPrescription } = goods.value
    for (const { record, open } of needsPrescription ? forms : forms.slice(0, 1)) {
      // A tap gives a failed or unfinished record one more load. If that fails too, the order
      // stops here; if it succeeds but finds nothing, the form opens instead.
      if (record.loading || record.failed) await whileHere(record.load())
      if (record.failed) return
      if (!record.data) return open()
    }
    const openNext = await placeOrder<(() => unknown) | void>({
      send: () => withLoading<(() => unknown) | void>(needsPrescription ? requestPrescription : sendOrder),
      list: 'medicine',
    })
    if (openNext) await page.now(openNext)
  }

  const pay = () => busy.run(async () => submit())
  const isPlaced = computed(() => Boolean(followUp.value))
  return { order, goods, address, person, remark, busy, isPlaced, openAddressForm, openPersonForm, pay }
}
