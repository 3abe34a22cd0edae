import { computed, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import { refreshUserInfoForPharmacy } from '@/common/pharmacyStorage'
import { isSignedIn } from '@/common/signIn'
import { useLeave } from '@/composables/useLeave'
import { useSignInFirst } from '@/features/account/session/useSignInFirst'
import { useWorkingPharmacy } from '@/features/account/session/useWorkingPharmacy'
import { toast } from '@/platform/feedback'
import { sameId } from '@/utils/loose'
import { useLessonCatalogue } from '../cards/useLessonCatalogue'
import { useShareFlags } from '../shares/useShareFlags'
import { usePeriodDetails } from './usePeriodDetails'

/** The staff's desk for columns. Under another page or tab it loads nothing, and catches up at its next show. */
export function useColumnDesk(onNoPharmacy?: () => unknown) {
  const catalogue = useLessonCatalogue()
  const { choices, state } = catalogue
  const page = useLeave()
  /** Whose columns are on the desk. */
  const loadedId = ref<Id>()
  const pharmacy = useWorkingPharmacy(follow, { asksDefault: true, onNone: onNoPharmacy })
  const flags = useShareFlags(() => loadedId.value)
  const period = usePeriodDetails(choices, () => loadedId.value, page.isOnTop)

  async function follow({ id }: PharmacyRecord) {
    // By the next show the pharmacy before this one may be the current one again.
    if (!page.isOnTop()) return
    loadedId.value = id
    void refreshUserInfoForPharmacy(id)
    void flags.reload()
    await catalogue.choosePharmacy(id)
    if (!state.loading && !state.failed && !choices.columns.length) toast('该药店没有直播栏目')
  }

  const { loginSheet } = useSignInFirst(() => page.isOnTop() && pharmacy.load())

  function onPageShow() {
    if (!isSignedIn() || pharmacy.loading) return
    const { chosen } = pharmacy
    if (!chosen) return void pharmacy.load()
    if (!sameId(loadedId.value, chosen.id)) return void follow(chosen)
    // Not everything: the chosen period stays.
    if (state.failed) state.retry()
    void flags.renew()
    void period.renew()
  }

  return {
    catalogue,
    pharmacy,
    period,
    flags,
    loginSheet,
    onPageShow,
    onPageHide: () => void (pharmacy.choosing = false),
    loading: computed(() => pharmacy.loading || state.loading),
    failed: computed(() => (pharmacy.chosen ? state : pharmacy).failed),
    retry: () => (pharmacy.chosen ? state.retry() : pharmacy.load()),
  }
}
