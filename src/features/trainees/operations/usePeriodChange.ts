/*
 * Runs the dialog that changes a trainee's period: opening loads the column's periods and
 * preselects one, confirming sends the choice, closes the dialog and reloads the host. The last
 * trainee and periods are kept between openings as a fallback for a failed load.
 */
import { reactive, ref, shallowRef } from 'vue'
import type { StudentRecord } from '@/api/types/student'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { sameId } from '@/utils/loose'
import { fetchPeriods, type CourseChoice } from '../record/courseChoices'

/** The dialog that moves a trainee to another camp period of the same column. */
export function usePeriodChange(reload: () => unknown) {
  const visible = ref(false)
  const trainee = shallowRef<StudentRecord>()
  const periods = shallowRef<CourseChoice[]>([])
  const chosen = shallowRef<CourseChoice>()
  const saving = useBusy()

  async function loadTraineePeriods({ column_id }: StudentRecord) {
    if (!column_id) return []
    // Compares with the trainee of the previous opening, so this must run before `open` replaces
    // it. Periods of another column would be wrong choices, hence the empty list.
    const known = sameId(column_id, trainee.value?.column_id) ? periods.value : []
    return (await withLoading(() => fetchPeriods(column_id))) ?? known
  }

  async function open(given: StudentRecord) {
    const loaded = await loadTraineePeriods(given)
    trainee.value = given
    periods.value = loaded
    // Preselects the trainee's present period, else the first. With no periods it stays undefined,
    // and confirming only shows a toast.
    chosen.value = loaded.find(({ id }) => sameId(id, given.period_id)) ?? loaded[0]
    visible.value = true
  }

  async function changeTraineePeriod() {
    if (!trainee.value || !chosen.value) return toast('没有选中营期')
    const body = { id: trainee.value.id, period_id: chosen.value.id, pharmacy_id: getCurrentPharmacyId() }
    // If this rejects, the steps below are skipped and the dialog stays open with its choice.
    await withLoading(() => apiRequest('changePeriod', body))
    toast('更换成功')
    visible.value = false
    reload()
  }

  return reactive({ visible, trainee, periods, chosen, open, confirm: () => saving.run(changeTraineePeriod) })
}
