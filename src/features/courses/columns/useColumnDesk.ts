import { computed, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import { refreshUserInfoForPharmacy } from '@/common/pharmacyStorage'
import { isSignedIn } from '@/common/signIn'
import { useLatest } from '@/composables/useLatest'
import { useLeave } from '@/composables/useLeave'
import { useSignInFirst } from '@/features/account/session/useSignInFirst'
import { useWorkingPharmacy } from '@/features/account/session/useWorkingPharmacy'
import { toast } from '@/platform/feedback'
import { sameId } from '@/utils/loose'
import { useLessonCatalogue } from '../cards/useLessonCatalogue'
import { useShareFlags } from '../shares/useShareFlags'
import { usePeriodDetails } from './usePeriodDetails'

/** The staff's desk for columns. Embedded in the course tab, it loads nothing while that tab is hidden. */
export function useColumnDesk({ embedded, onNoPharmacy }: { embedded: boolean; onNoPharmacy?: () => unknown }) {
  const catalogue = useLessonCatalogue()
  const page = useLeave()
  // Under another page or tab the desk waits for its next show: by then this pharmacy may be the current one again.
  const follow = (chosen: PharmacyRecord) => page.isOnTop() && reload(chosen)
  const pharmacy = useWorkingPharmacy(follow, { asksDefault: true, onNone: onNoPharmacy })
  const shareFlags = useShareFlags()
  const reloading = ref(false)
  const latest = useLatest()
  /** Whose columns are on the desk. */
  const loadedId = ref<Id>()
  let hidden = embedded
  let missedDetails = false

  function mayLoadDetails() {
    missedDetails ||= hidden
    return !hidden
  }

  const period = usePeriodDetails(catalogue.choices, () => loadedId.value, mayLoadDetails)

  function clear() {
    latest.cancel()
    reloading.value = missedDetails = false
    loadedId.value = undefined
    catalogue.clear()
    shareFlags.clear()
  }

  async function reload({ id }: PharmacyRecord) {
    clear()
    const isLatest = latest.begin()
    reloading.value = true
    await refreshUserInfoForPharmacy(id)
    if (!isLatest()) return
    reloading.value = false
    if (hidden) return

    loadedId.value = id
    void shareFlags.load(id)
    await catalogue.choosePharmacy(id)
    if (!isLatest() || catalogue.state.failed) return
    if (!catalogue.choices.columns.length) toast('该药店没有直播栏目')
  }

  const { loginSheet } = useSignInFirst(() => {
    if (hidden) return
    clear()
    pharmacy.clear()
    void pharmacy.load()
  })

  function retry() {
    if (!pharmacy.chosen) return pharmacy.load()
    void shareFlags.load(pharmacy.chosen.id)
    return catalogue.state.retry()
  }

  function onPageShow() {
    hidden = false
    if (!isSignedIn() || pharmacy.loading) return
    const { chosen } = pharmacy
    if (!chosen) return void pharmacy.load()
    if (!sameId(loadedId.value, chosen.id)) return void reload(chosen)
    // Not everything: the chosen period stays.
    if (missedDetails) period.load()
    else void period.counts.renew()
    missedDetails = false
    if (catalogue.state.failed) void retry()
    else void shareFlags.load(chosen.id)
  }

  function onPageHide() {
    if (!embedded) return
    hidden = true
    pharmacy.choosing = false
  }

  return {
    catalogue,
    pharmacy,
    period,
    loginSheet,
    onPageShow,
    onPageHide,
    flags: shareFlags.flags,
    loading: computed(() => pharmacy.loading || reloading.value || catalogue.state.loading),
    failed: computed(() => (pharmacy.chosen ? catalogue.state : pharmacy).failed),
    retry,
  }
}
