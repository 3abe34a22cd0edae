import { computed, onScopeDispose } from 'vue'
import { usePageShow } from '@/composables/usePageShow'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { firstText } from '@/utils/loose'
import { useOrderList } from './useOrderList'

function storedMode() {
  const mode = storage.get('orderListMode')
  return mode === 'medicine' || mode === 'civilian' ? mode : undefined
}

/** The order list as its page runs it: at a show it opens the mode and tab that another page has asked for. */
export function useOrderListPage() {
  const user = useUserStore()
  const hasPhone = computed(() => Boolean(user.userPhone || user.userInfo?.mobile))
  const list = useOrderList(storedMode() ?? 'medicine', () => hasPhone.value)
  const firstTab = storage.get('switchOrderType')
  // The account centre stores the text "0" to open all orders without the tab bar.
  const showsTabBar = firstTab === undefined || firstTab === 0
  let loadedAccount: string | undefined

  function accountKey() {
    const { phone_user_id, wechat_user_id, id } = user.userInfo ?? {}
    return firstText(phone_user_id || wechat_user_id || id, storage.get('token'), storage.get('Authorization'))
  }

  usePageShow(() => {
    if (!hasPhone.value) return

    // The live room asks for all consumer orders by a key of its own.
    const fromLive = storage.take('openCivilianOrderList')
    if (fromLive) storage.set('orderListMode', 'civilian')
    const mode = storedMode() ?? list.mode
    const tab = storage.take('switchOrderType')

    const isOtherList = accountKey() !== loadedAccount || mode !== list.mode
    loadedAccount = accountKey()
    if (fromLive) void list.select(0, mode)
    else if (tab !== undefined || isOtherList) void list.select(Number(tab ?? 0), mode)
  })

  onScopeDispose(() => storage.remove('switchOrderType'))

  return { list, hasPhone, showsTabBar }
}
