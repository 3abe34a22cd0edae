import { nextTick, reactive, ref, type Ref } from 'vue'
import { useAppNavigation } from '@/composables/useAppNavigation'
import { useAppEvent } from '@/composables/useAppEvent'
import { useLeave } from '@/composables/useLeave'
import { usePageShow } from '@/composables/usePageShow'
import { toast } from '@/platform/feedback'
import { LOGIN_PATH } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { createLogger } from '@/utils/logger'
import { firstText } from '@/utils/loose'
import { orderDraft, purchaseRefusal, quantityRefusal, type Purchase, type Selection } from './selection'

const log = createLogger('civilianProductDetail')

function passes(refusal?: string) {
  if (refusal) toast(refusal)
  return !refusal
}

/** From "立即购买" to the order page. A customer without a phone number binds one first, and the purchase then goes on. */
export function usePurchase(selection: Readonly<Ref<Selection>>, source: Omit<Purchase, 'quantity'>) {
  const { toPath, wxLogin } = useAppNavigation()
  const userStore = useUserStore()
  const sheetOpen = ref(false)
  const quantity = ref(1)
  const page = useLeave()
  let pending = false

  function hasPhone() {
    const user = userStore.userInfo
    return Boolean(firstText(user?.phone, user?.mobile, user?.phone_number))
  }

  function start() {
    if (!passes(purchaseRefusal(selection.value))) return
    quantity.value = 1
    sheetOpen.value = true
  }

  function writeOrderDraft() {
    pending = false
    storage.set('civilian_order_draft', orderDraft(selection.value, { ...source, quantity: quantity.value }))
    sheetOpen.value = false
    void toPath('/pages/order/civilianPlaceOrder')
  }

  async function confirmPurchase() {
    if (!passes(purchaseRefusal(selection.value) ?? quantityRefusal(selection.value, quantity.value))) return
    if (hasPhone()) return writeOrderDraft()

    pending = true
    const signedIn = await wxLogin().catch((error) => log.warn('wxLogin', error))
    if (signedIn && hasPhone()) writeOrderDraft()
    else await toPath(LOGIN_PATH, { act: 'bind-phone' })
  }

  // Waits until this page is on top again: after a binding the login page goes back, which would close an order page
  // opened over it.
  function resumePendingPurchase() {
    if (!pending || !hasPhone() || !page.isOnTop()) return
    pending = false
    if (passes(purchaseRefusal(selection.value)) && !quantityRefusal(selection.value, quantity.value)) writeOrderDraft()
  }

  useAppEvent('loginUpdata', resumePendingPurchase)
  // Resuming closes the sheet, which the framework still needs in this tick to restore its scroll position.
  usePageShow(() => nextTick(resumePendingPurchase))
  return reactive({ sheetOpen, quantity, start, confirmPurchase })
}
