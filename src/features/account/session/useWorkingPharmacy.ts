import { computed, reactive, ref, watch } from 'vue'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import {
  currentPharmacy,
  fetchApprovedPharmacies,
  fetchDefaultPharmacyId,
  pickApprovedPharmacy,
} from '@/common/pharmacyStorage'
import { useLatest } from '@/composables/useLatest'
import { useLeave } from '@/composables/useLeave'
import { useResourceOnce } from '@/composables/useResource'
import { alert } from '@/platform/feedback'
import { ignoreApiError } from '@/utils/failure'

const hasId = (pharmacy: Partial<PharmacyRecord>): pharmacy is PharmacyRecord => Boolean(pharmacy.id)

/**
 * The current pharmacy, for a staff page that loads for it: once `load` has picked one, and again after every switch,
 * wherever that was made. With `asksDefault`, the user's default pharmacy goes before the first one. Who has none is
 * told so and sent back, unless the page has its own `onNone`.
 */
export function useWorkingPharmacy(
  onChosen: (pharmacy: PharmacyRecord) => unknown,
  { asksDefault = false, onNone }: { asksDefault?: boolean; onNone?: () => unknown } = {},
) {
  const page = useLeave()
  const latest = useLatest()
  const picked = ref(false)
  const choosing = ref(false)
  const firstPick = useResourceOnce(pick, { immediate: false })
  const chosen = computed(() => {
    const pharmacy = currentPharmacy()
    return picked.value && hasId(pharmacy) ? pharmacy : undefined
  })

  // At once, or the page would show for a moment that the pharmacy has nothing.
  watch(
    () => chosen.value?.id,
    () => chosen.value && onChosen(chosen.value),
    { flush: 'sync' },
  )

  async function sendBack() {
    await alert({ title: '提示', content: '您还没有加入任何药店', confirmText: '返回' })
    await page.now()
  }

  /** Until the next `load`, the page shows no pharmacy. */
  function clear() {
    picked.value = false
  }

  async function pick() {
    const isLatest = latest.begin()
    const approved = await fetchApprovedPharmacies()
    const defaultId = asksDefault && approved.length ? await fetchDefaultPharmacyId().catch(ignoreApiError) : undefined
    if (!isLatest()) return
    clear()
    picked.value = Boolean(pickApprovedPharmacy(approved, defaultId))
    if (!picked.value) void page.now(onNone ?? sendBack)
  }

  return reactive({
    chosen,
    choosing,
    loading: computed(() => firstPick.loading),
    failed: computed(() => firstPick.failed),
    load: firstPick.load,
    clear,
  })
}
