import { computed, reactive, ref, watch } from 'vue'
import type { DeliveryAddress } from '@/api/types/address'
import type { BehalfOrderBody } from '@/api/types/order'
import type { StudentRecord } from '@/api/types/student'
import { apiRequest } from '@/common/request'
import { usePageReturn } from '@/composables/usePageShow'
import { useSubmit } from '@/composables/useSubmit'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { STORE_ORDER_PATH, STORE_ORDERS_PATH } from '@/features/orders/medicineOrders/paths'
import { placeOrder } from '@/features/orders/placement/placeOrder'
import { linkTraineeCustomer } from '@/features/trainees/record/linkTraineeCustomer'
import { confirm, toast } from '@/platform/feedback'
import { goBackOrHome, toPath } from '@/platform/navigation'
import { hasCode, ignoreApiError } from '@/utils/failure'
import { asNumber, asText, sameId } from '@/utils/loose'
import type { SavedTerms } from '../terms/priceTerms'
import { firstBlank } from '../wizard/recipient'
import { useOrderTarget } from '../wizard/run'
import { useOrderedGoods } from './useOrderedGoods'

const LEAVE_AFTER_MS = 1000

const missingField = (trainee: { name: string; phone: string }, address: DeliveryAddress) =>
  firstBlank(
    [trainee.name, '请输入学员名称'],
    [trainee.phone, '请输入学员手机'],
    [address.name, '请输入收货人名'],
    [address.phone, '请输入收货手机'],
    [address.region, '请输入收货区域'],
    [address.address, '请输入收货地址'],
  )

/** Gives the trainee's `sale_customer_id`: the server's, else the one on record, else 0. */
async function customerIdOf({ id, sale_customer_id }: Partial<StudentRecord>) {
  const link = id ? await linkTraineeCustomer(id).catch(ignoreApiError) : undefined
  return asNumber(link?.sale_customer_id ?? sale_customer_id)
}

const placeOnce = (body: BehalfOrderBody) =>
  placeOrder({
    send: async () => (await apiRequest('substitutudePutOrder', body)).data ?? {},
    list: 'store',
  })

/** The form with which staff order a package, or the cart, for the trainee of the `nonDrug` target. */
export function useOrderOnBehalf(packageId?: string) {
  const run = useOrderTarget('nonDrug')
  const goods = useOrderedGoods(run.target, packageId)
  const changedTerms = ref<SavedTerms>()
  const terms = computed(() => changedTerms.value ?? goods.data?.terms ?? {})
  const trainee = reactive({ name: '', phone: '', nameLocked: false, phoneLocked: false })
  const address = ref(deliveryAddressOf())
  /** From which the address was recognised. */
  const pasted = ref('')
  let isPlaced = false
  let customerId: Promise<number>
  let afterOrder: () => unknown

  function takeTrainee(record: Partial<StudentRecord>) {
    const [name, phone] = [asText(record.name), asText(record.phone)]
    Object.assign(trainee, { name, phone, nameLocked: Boolean(name.trim()), phoneLocked: Boolean(phone.trim()) })
    customerId = customerIdOf(record)
  }

  /** The form is read before the first wait: the user may choose another trainee meanwhile. */
  async function send(need_customer_confirm: boolean) {
    const { id, address: ownAddress } = run.target.user
    if (!id || !goods.data) return false
    // The form still shows the order when staff come back from sharing it.
    if (isPlaced && !(await confirm({ content: '该订单已提交，确定再下一单吗？' }))) return false
    const { price, pay_method = '', deposit = 0 } = terms.value
    const phone = trainee.phone.includes('*') ? undefined : trainee.phone
    const changes = { id, address: ownAddress, name: trainee.name, phone }
    const order = {
      address: { ...address.value, is_default: true },
      pay_method,
      deposit,
      agent_buy: true as const,
      amount: asNumber(price),
      student_id: asNumber(id),
      medicines: goods.data.medicines,
      need_customer_confirm,
    }
    const sale_customer_id = await customerId

    if (!hasCode(await apiRequest('modifyStudentInfo', changes), 200)) return false
    const placed = await placeOnce({ sale_customer_id, ...order })
    isPlaced = true
    if (!packageId) run.CLEAR_CART()
    toast('提交成功')
    const openToShare = () =>
      placed.order_id ? toPath(STORE_ORDER_PATH, { id: placed.order_id, onlyShare: 1 }) : toPath(STORE_ORDERS_PATH)
    afterOrder = need_customer_confirm ? openToShare : goBackOrHome
    return true
  }

  const submit = useSubmit<[needsCustomer: boolean]>({
    check: () => missingField(trainee, address.value),
    send,
    leave: () => afterOrder(),
    leaveAfterMs: LEAVE_AFTER_MS,
  })

  watch(
    () => run.target.user,
    function takeNext(user, last) {
      takeTrainee(user)
      if (sameId(user.id, last?.id)) return
      pasted.value = ''
      // What the last trainee has ordered went to their own address, at their own price.
      if (isPlaced) [address.value, changedTerms.value, isPlaced] = [deliveryAddressOf(), undefined, false]
    },
    { immediate: true },
  )
  // The form stays open under the order's detail page. On return it may be sent again, for the next trainee.
  usePageReturn(() => (submit.done = false))

  return reactive({
    goods,
    terms,
    trainee,
    address,
    pasted,
    submit,
    pharmacyId: run.target.pharmacy.id,
    paysOnDelivery: computed(() => (terms.value.pay_method || 'cod') === 'cod'),
    changeTerms: (saved: SavedTerms) => void (changedTerms.value = saved),
  })
}
