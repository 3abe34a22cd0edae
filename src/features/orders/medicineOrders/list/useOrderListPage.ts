import { computed, onScopeDispose, ref } from 'vue'
import { usePageShow } from '@/composables/usePageShow'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { firstText } from '@/utils/loose'
import { useOrderList } from './useOrderList'

function storedMode() {
  const mode = storage.get('orderListMode')
  return mode === 'medicine' || mode === 'civilian' ? mode : undefined
}

/** The order list as its page runs it: at every show it takes over what other pages have left in storage. */
export function useOrderListPage() {
  const user = useUserStore()
  const hasPhone = computed(() => Boolean(user.userPhone || user.userInfo?.mobile))
  const list = useOrderList(storedMode() ?? 'medicine', () => hasPhone.value)
  const showsTabBar = ref(false)
  let loadedAccount: string | undefined

  function accountKey() {
    const { phone_user_id, wechat_user_id, id } = user.userInfo ?? storage.get('userinfo') ?? {}
    return firstText(phone_user_id || wechat_user_id || id, storage.get('token'), storage.get('Authorization'))
  }

  usePageShow(() => {
    const storedTab = storage.get('switchOrderType')
    // The account centre stores the text "0" to open all orders without the tab bar.
    showsTabBar.value = storedTab === undefined || storedTab === 0

    const forcesCivilian = Boolean(storage.take('openCivilianOrderList'))
    if (forcesCivilian) storage.set('orderListMode', 'civilian')
    if (!hasPhone.value) return

    const mode = storedMode() ?? list.mode
    const isFirstLoad = loadedAccount === undefined
    const isOtherList = accountKey() !== loadedAccount || mode !== list.mode
    loadedAccount = accountKey()

    if (forcesCivilian || (isFirstLoad && mode === 'civilian')) list.select(0, mode)
    else if (storedTab !== undefined || isOtherList) list.select(Number(storedTab ?? 0), mode)
  })

  onScopeDispose(() => storage.remove('switchOrderType'))

  return { list, hasPhone, showsTabBar }
}
