import { computed, reactive, ref, shallowRef } from 'vue'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import {
  fetchApprovedPharmacies,
  fetchDefaultPharmacyId,
  pickApprovedPharmacy,
  setCurrentPharmacy,
} from '@/common/pharmacyStorage'
import { useLatest } from '@/composables/useLatest'
import { useLeave } from '@/composables/useLeave'
import { useResource } from '@/composables/useResource'
import { alert } from '@/platform/feedback'

/**
 * The pharmacy that a staff page shows: picked by `load`, and switched in a `PharmacySelectionModal`.
 * With `asksDefault`, the user's default pharmacy goes before the first one. Who has none is told so and sent back,
 * unless the page has its own `onNone`.
 */
export function useWorkingPharmacy(
  onChosen: (pharmacy: PharmacyRecord) => unknown,
  { asksDefault = false, onNone }: { asksDefault?: boolean; onNone?: () => unknown } = {},
) {
  const page = useLeave()
  const latest = useLatest()
  const chosen = shallowRef<PharmacyRecord>()
  const choosing = ref(false)
  const firstPick = useResource(pick, { immediate: false })

  function select(pharmacy: PharmacyRecord | null) {
    if (!pharmacy) return
    setCurrentPharmacy(pharmacy)
    chosen.value = pharmacy
    onChosen(pharmacy)
  }

  async function sendBack() {
    await alert({ title: '提示', content: '您还没有加入任何药店', confirmText: '返回' })
    await page.now()
  }

  async function pick() {
    const isLatest = latest.begin()
    const approved = await fetchApprovedPharmacies()
    const defaultId = asksDefault && approved.length ? await fetchDefaultPharmacyId() : undefined
    if (!isLatest()) return
    const picked = pickApprovedPharmacy(approved, defaultId)
    if (picked) select(picked)
    else void page.now(onNone ?? sendBack)
  }

  return reactive({
    chosen,
    choosing,
    loading: computed(() => firstPick.loading),
    failed: computed(() => firstPick.failed),
    load: firstPick.load,
    select,
  })
}
