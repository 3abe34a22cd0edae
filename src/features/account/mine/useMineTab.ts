import { computed, reactive, ref, watch } from 'vue'
import type { UserOverview } from '@/api/types/user'
import {
  currentPharmacy,
  fetchApprovedPharmacies,
  fetchDefaultPharmacyId,
  pickApprovedPharmacy,
  refreshUserInfoForPharmacy,
} from '@/common/pharmacyStorage'
import { tryRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { usePageShow } from '@/composables/usePageShow'
import { storage } from '@/platform/storage'
import { isIosDevice } from '@/platform/system'
import { useUserStore } from '@/store/user'
import { ignoreApiError } from '@/utils/failure'
import { asList, sameId } from '@/utils/loose'
import { COMMON_MENU, STAFF_MENU } from './menus'
import { accountRoles, hasIdentity, hasWechatId, type Visitor } from './profile'
import { computeMenuVisibility, type MenuViewer } from './visibility'

// Storage is not reactive, so these are read again at every show.
const readStored = () => ({
  hasToken: isSignedIn(),
  staffLogin: sameId(storage.get('service_login'), 1),
  backendMode: storage.get('apiHeader') ?? 'pro',
})

/** The "我的" tab: the user, and the pharmacy and counters that it loads for them. */
export function useMineTab() {
  const userStore = useUserStore()
  const stored = ref(readStored())
  /** The server knows of no approved pharmacy of the user's, though one may still be stored. */
  const hasNone = ref(false)
  const counters = ref<UserOverview>({})
  const hasPendingRedPackets = ref(false)

  const user = computed(() => userStore.userInfo ?? {})
  const visitor = computed((): Visitor => ({ ...stored.value, user: user.value, ios: isIosDevice() }))
  const viewer = computed((): MenuViewer => ({
    signedIn: stored.value.hasToken || hasIdentity(user.value),
    ios: visitor.value.ios,
    hasWechatId: hasWechatId(user.value),
    hasPendingRedPackets: hasPendingRedPackets.value,
    roles: accountRoles(user.value.roles),
  }))

  async function loadStaffPharmacies() {
    const approved = await fetchApprovedPharmacies()
    hasNone.value = !approved.length
    if (approved.length) pickApprovedPharmacy(approved, await fetchDefaultPharmacyId().catch(ignoreApiError))
  }

  async function loadPendingRedPackets() {
    const pending = { status: 'pending', page: 1, page_size: 10 } as const
    const answer = isSignedIn() && viewer.value.hasWechatId ? await tryRequest('getRedPacket', pending) : undefined
    hasPendingRedPackets.value = asList(answer?.data).length > 0
  }

  async function loadMineCounters() {
    counters.value = (await tryRequest('getMyoverview'))?.data ?? counters.value
  }

  /** Resolves with whether to load the rest of the tab, which needs a signed-in account with a phone number. */
  async function loadAccount() {
    stored.value = readStored()
    if (!stored.value.hasToken || !user.value.phone_user_id) return false
    if (stored.value.staffLogin) await loadStaffPharmacies().catch(ignoreApiError)
    await refreshUserInfoForPharmacy()
    return isSignedIn()
  }

  async function refresh() {
    if (await loadAccount()) await loadMineCounters()
  }

  // The tab outlives a change of account, and what it has loaded belongs to the previous one.
  watch(
    () => userStore.userId,
    () => {
      hasNone.value = false
      counters.value = {}
      hasPendingRedPackets.value = false
    },
  )

  usePageShow(async () => {
    if (await loadAccount()) await Promise.all([loadPendingRedPackets(), loadMineCounters()])
    else hasPendingRedPackets.value = false
  })

  return reactive({
    user,
    visitor,
    pharmacy: computed(() => (hasNone.value ? {} : currentPharmacy())),
    counters,
    backendMode: computed(() => stored.value.backendMode),
    roles: computed(() => viewer.value.roles),
    showsWorkbench: computed(() => stored.value.staffLogin && viewer.value.signedIn),
    commonMenu: computed(() => computeMenuVisibility(COMMON_MENU, viewer.value)),
    staffMenu: computed(() => computeMenuVisibility(STAFF_MENU, viewer.value)),
    refresh,
  })
}
