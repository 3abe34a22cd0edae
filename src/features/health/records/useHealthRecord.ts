/*
 * Holds the state of the health record page: the customer's own data, the selected section and the
 * paged prescriptions. Own data loads apart from the sections, while prescriptions are fetched
 * only once their section is selected. Pulling down refreshes whichever of the two are in view.
 */
import { onReachBottom } from '@dcloudio/uni-app'
import { onMounted, ref, watch } from 'vue'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { usePagedList } from '@/composables/usePagedList'
import { usePageTimer } from '@/composables/usePageTimer'
import { usePullDown } from '@/composables/usePullDown'
import { useResource } from '@/composables/useResource'

export const Section = { prescriptions: '2', consultations: '5' } as const

const SECTION_DELAY_MS = 400

export function useHealthRecord(wantedSection?: string) {
  const section = ref('')
  const timers = usePageTimer()
  const own = useResource(async () => (await apiRequest('getFamilyMe')).data)
  const prescriptions = usePagedList((paging) => apiRequest('getRecipeList', paging), {
    pageSize: 20,
    endBy: 'emptyPage',
    idOf: ({ id }) => id,
    immediate: false,
  })
  const showsPrescriptions = () => section.value === Section.prescriptions

  // A tab that the customer has tapped in the meantime stays selected.
  onMounted(() => timers.after(SECTION_DELAY_MS, () => (section.value ||= wantedSection ?? '')))
  // Fires when the comparison changes, not on every change of section: going from "5" to an empty
  // section reloads nothing.
  watch(showsPrescriptions, prescriptions.reload)
  onReachBottom(() => showsPrescriptions() && prescriptions.loadMore())
  // Outside the prescriptions section the second entry is `false`, which `Promise.all` takes as
  // already settled.
  usePullDown(() => Promise.all([own.load(), showsPrescriptions() && prescriptions.reload()]))
  useAppEvent('updateInfo', own.load)

  return { own, section, prescriptions }
}
