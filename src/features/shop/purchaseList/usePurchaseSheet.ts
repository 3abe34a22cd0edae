/*
 * Runs the sheet in which a quantity of one product or package is bought, put on the purchase list
 * or taken to a consultation. The offer is loaded from the page query, and the total and the
 * consultation lines follow it and the quantity. Before the actions go on they check the minimum
 * quantity, the sign-in or both, depending on the action.
 */
import { computed, reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { LOGIN_PATH, toPath } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { asNumber } from '@/utils/loose'
import { formatYuanAmount, preciseCalc } from '@/utils/money'
import { inquiryLine, loadOffer, type OfferQuery } from './offer'

/**
 * Gives false even when the user agrees to sign in, because the login page opens without being
 * waited for. The caller stops there, and the action has to be started again afterwards.
 */
async function requireSignIn() {
  if (isSignedIn()) return true
  if (await confirm({ content: '请登录账户', confirmText: '去登录' })) void toPath(LOGIN_PATH)
  return false
}

export function usePurchaseSheet(query: OfferQuery) {
  const offer = useResource(() => loadOffer(query))
  const product = computed(() => offer.data?.product)
  const quantity = ref(1)
  const isConsulting = ref(false)
  const busy = useBusy()

  const total = computed(() => formatYuanAmount(preciseCalc(asNumber(product.value?.price), quantity.value, '*')))
  // There are no lines until the offer has loaded; afterwards there is exactly one, rebuilt when
  // the quantity changes.
  const medicines = computed(() => (offer.data ? [inquiryLine(offer.data, quantity.value)] : []))

  // Tells the user the reason as well as the result, so callers just return on false. A missing
  // minimum counts as 0 and lets any quantity from 0 up pass.
  function meetsMinimum() {
    const minimum = product.value?.min_buy_num ?? 0
    if (quantity.value < minimum) toast(`最小购买量：${minimum}`)
    return quantity.value >= minimum
  }

  async function addToPurchaseList() {
    if (!meetsMinimum()) return
    await withLoading(() => apiRequest('addCart', { quote_id: Number(product.value?.qid), num: quantity.value }))
    // Reached only when the awaited request did not throw.
    toastSuccess('添加成功')
  }

  async function buyNow() {
    // Sign-in is checked first, so someone who is not signed in sees the login question and not
    // the minimum.
    if (!(await requireSignIn()) || !meetsMinimum()) return
    await toPath('/pages/order/payment', { qid: product.value?.qid, num: quantity.value })
  }

  async function consult() {
    // The sheet of the consultation opens only for a signed-in user; otherwise the flag becomes
    // false.
    isConsulting.value = await requireSignIn()
  }

  return reactive({
    offer,
    quantity,
    total,
    medicines,
    isConsulting,
    // Both orders share one busy state, so adding and buying are guarded together and not
    // separately.
    addToPurchaseList: () => busy.run(addToPurchaseList),
    buyNow: () => busy.run(buyNow),
    consult,
  })
}
