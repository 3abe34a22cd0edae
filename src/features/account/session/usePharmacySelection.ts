/*
 * Settles which pharmacy a staff member works in and keeps the state of the sheet for choosing
 * one. `open` shows the sheet on request, while `checkAfterSignIn` first tries to do without it: a
 * stored pharmacy, a single approved one or an approved default needs no choice. Both fill the
 * sheet through `offer`, and a new choice takes effect through `makeCurrent` before it is
 * reported.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { MyPharmaciesParams, PharmacyRecord } from '@/api/types/pharmacy'
import {
  currentPharmacy,
  fetchApprovedPharmacies,
  fetchDefaultPharmacyId,
  mergeUserInfo,
  refreshUserInfoForPharmacy,
  setCurrentPharmacy,
  type PharmacySource,
} from '@/common/pharmacyStorage'
import { apiRequest, tryRequest } from '@/common/request'
import { useLatest } from '@/composables/useLatest'
import { toast } from '@/platform/feedback'
import { useRootStore } from '@/store'
import { useUserStore } from '@/store/user'
import { createLogger } from '@/utils/logger'
import { sameId } from '@/utils/loose'
import { hasAnyRole } from '@/utils/roles'

const log = createLogger('pharmacySelection')

/**
 * `flat` lets a single role pass as well as a list. Missing roles become the text 'undefined',
 * which matches none of the three.
 */
const isStaff = (roles: unknown) => hasAnyRole([roles].flat().map(String), ['manager', 'customer_service', 'shop'])

/**
 * A blank keyword is contained in every text, even in the '' used for a missing name, so all rows
 * stay.
 */
const matches = ({ name, address }: PharmacyRecord, keyword: string) =>
  [name, address].some((text) => (text ?? '').toLowerCase().includes(keyword.trim().toLowerCase()))

async function makeCurrent(pharmacy: PharmacyRecord, source: PharmacySource) {
  setCurrentPharmacy(pharmacy, source)
  await refreshUserInfoForPharmacy(pharmacy)
}

/** The state of the selection sheet. `report` hears the pharmacy that became current, or null when there is none to choose. */
export function usePharmacySelection(report: (pharmacy: PharmacyRecord | null) => void) {
  const shown = ref(false)
  const type = ref<NonNullable<MyPharmaciesParams['type']>>('')
  const keyword = ref('')
  const pharmacies = ref<PharmacyRecord[]>([])
  const selected = ref<PharmacyRecord>()
  const rows = computed(() => pharmacies.value.filter((pharmacy) => matches(pharmacy, keyword.value)))
  const latest = useLatest()
  // True from the moment the check after a sign-in opens the sheet until `hide` or `confirm`. A
  // pharmacy switch thus closes that sheet, but not one opened by hand.
  let askingAfterSignIn = false

  // A row that the new keyword filters out must not stay selected. The flush has to be sync: a
  // deferred one would run after `offer` and wipe the default that it has just selected.
  watch(keyword, () => (selected.value = undefined), { flush: 'sync' })

  // After a sign-in every page with this sheet opens it, covered pages too. One choice settles them all.
  watch(
    () => useRootStore().activeDrugStore.id,
    () => askingAfterSignIn && hide(),
  )

  function hide() {
    // Otherwise an `open` that still waits for its answers could show the sheet again.
    latest.cancel()
    askingAfterSignIn = false
    shown.value = false
  }

  function offer(approved: PharmacyRecord[], defaultId?: Id) {
    pharmacies.value = approved
    keyword.value = ''
    selected.value = approved.find(({ id }) => sameId(id, defaultId))
  }

  // A failure is reported here and gives undefined, while an empty list stays an array. `open`
  // needs the difference to say '暂无可用药店' only when the list really came back empty.
  function loadList() {
    return fetchApprovedPharmacies({ type: type.value }).catch((error: unknown) => {
      log.error('获取药店列表失败：', error)
      toast('获取药店列表失败')
      return undefined
    })
  }

  /** Resolves with false when there was nothing to show. */
  async function open() {
    const isLatest = latest.begin()
    try {
      const [defaultId, approved] = await Promise.all([fetchDefaultPharmacyId(), loadList()])
      // A later call or `hide` has taken over. True keeps the caller from reading this as nothing
      // to show.
      if (!isLatest()) return true
      if (approved?.length) {
        offer(approved, defaultId)
        shown.value = true
      } else if (approved) toast('暂无可用药店')
    } catch (error) {
      log.error('打开药店选择弹窗失败：', error)
      toast('获取药店列表失败')
    }
    // Reset the tab: while the sheet is hidden, the user could not switch away from one that has no rows.
    if (!shown.value) type.value = ''
    return shown.value
  }

  async function confirm() {
    if (!selected.value) return toast('请先选择一个药店')
    const pharmacy = { ...selected.value }
    // Has to come before `makeCurrent`: the switch would otherwise trigger the watcher above,
    // which would hide the sheet before the choice is reported.
    askingAfterSignIn = false
    // Not awaited, so the pharmacy becomes current whether or not the server saves it as the
    // default.
    void tryRequest('setDefaultPharmacy', { pharmacy_id: pharmacy.id })
    await makeCurrent(pharmacy, 'modal-confirm')
    report(pharmacy)
    hide()
  }

  /** The login page waits for `report`, so on that page every path must either call it or open the sheet. */
  async function settleAfterSignIn(onLoginPage: boolean) {
    if (!useUserStore().userInfo?.phone_user_id) return report(null)
    const { data: user } = await apiRequest('getUserInfo')
    if (user?.id) mergeUserInfo(user)
    if (!isStaff(user?.roles)) return report(null)

    const stored = currentPharmacy()
    // Away from the login page nothing waits for `report`, so a stored pharmacy ends the check
    // silently.
    if (stored.id) return onLoginPage ? report({ name: '', ...stored, id: stored.id }) : undefined

    type.value = ''
    // A failed load counts as an empty list here. `loadList` has already shown the toast, and the
    // login page can go on with null.
    const approved = (await loadList()) ?? []
    const [first, second] = approved
    if (!first) return onLoginPage ? report(null) : undefined
    if (!second) return makeCurrent(first, 'modal-single').then(() => report(first))

    const defaultId = await fetchDefaultPharmacyId()
    // Another page may have set a pharmacy while the default was being fetched, and that choice
    // stands.
    if (!onLoginPage && currentPharmacy().id) return
    offer(approved, defaultId)
    // `offer` selects the default only if it is among the approved ones. With 7 and 8 approved, a
    // default of 8 is confirmed at once, while 9 opens the sheet with nothing selected.
    if (selected.value) return confirm()
    askingAfterSignIn = true
    shown.value = true
  }

  function checkAfterSignIn(onLoginPage: boolean) {
    return settleAfterSignIn(onLoginPage).catch((error: unknown) => {
      log.error('检查药店选择失败：', error)
      if (onLoginPage) report(null)
    })
  }

  return reactive({ shown, type, keyword, rows, selected, open, hide, confirm, checkAfterSignIn })
}
