/*
 * Loads the four parts of the dashboard and keeps them in step with the chosen column and periods.
 * Showing the page loads all of them under a cover; later changes reload the parts that watch
 * them. The pharmacy id is read for each request, so a switch counts from the next load on.
 */
import { reactive, ref, watch } from 'vue'
import type { Id } from '@/api/types/common'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { useLatest } from '@/composables/useLatest'
import { usePageShow } from '@/composables/usePageShow'
import { useResourceOnce } from '@/composables/useResource'
import { useRunningRange } from '@/composables/useRunningRange'
import { monthToDate } from '@/utils/date'
import { asList } from '@/utils/loose'
import { periodOf } from './figures'

/**
 * Leaves loading to the page's showing and to the watchers below.
 */
const ON_SHOW = { immediate: false }

export function useDashboard() {
  const column = ref<{ id: Id; name?: string }>()
  const overviewPeriod = useRunningRange(monthToDate)
  const funnelPeriod = useRunningRange(monthToDate)
  const covered = ref(false)
  const latest = useLatest()

  const scope = () => ({ pharmacy_id: getCurrentPharmacyId(), _timeout: 60_000 })
  // Without a chosen column an empty `column_id` is sent.
  const ofColumn = () => ({ ...scope(), column_id: column.value?.id ?? '' })

  // The large page size asks for the columns in one request.
  const columns = useResourceOnce(
    async () => asList((await apiRequest('getWZCategory', { ...scope(), page: 1, page_size: 9999 })).data),
    ON_SHOW,
  )
  const panel = useResourceOnce(async () => (await apiRequest('getDashboardTotalV2', ofColumn())).data ?? {}, ON_SHOW)
  const overview = useResourceOnce(
    async () =>
      (await apiRequest('getAnalysisOverviewV2', { ...ofColumn(), ...periodOf(overviewPeriod.value) })).data ?? {},
    ON_SHOW,
  )
  const funnel = useResourceOnce(
    async () => (await apiRequest('getFunnelData', { ...scope(), ...periodOf(funnelPeriod.value) })).data ?? {},
    ON_SHOW,
  )

  // The loading cover is removed once all four parts have loaded, or as soon as one fails.
  usePageShow(async () => {
    // If the page is shown again during a load, the earlier round can no longer lift the cover of
    // the later one.
    const isLatest = latest.begin()
    const uncover = () => isLatest() && (covered.value = false)
    covered.value = true
    // A failure is read from `part.failed` after `load` has resolved.
    await Promise.all(
      [columns, panel, overview, funnel].map((part) => part.load().then(() => part.failed && uncover())),
    )
    uncover()
  })

  // The panel has no period of its own, so the column is all it follows.
  watch(column, panel.load)
  watch([column, overviewPeriod], overview.load)
  watch([column, funnelPeriod], funnel.load)

  return reactive({ columns, column, panel, overview, overviewPeriod, funnel, funnelPeriod, covered })
}
