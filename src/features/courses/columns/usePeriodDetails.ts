import { computed, reactive, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { PeriodParams } from '@/api/types/course'
import { apiRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { useUserStore } from '@/store/user'
import { hasAnyRole } from '@/utils/roles'
import type { LessonCatalogue } from '../cards/useLessonCatalogue'
import { clockOf, END_OF_DAY, fetchSavedTimes } from '../shares/classWindow'

export type PeriodDetails = ReturnType<typeof usePeriodDetails>

/** What the desk shows of the chosen period beside its lessons. A new choice empties what the old one loaded. */
export function usePeriodDetails(
  choices: LessonCatalogue['choices'],
  pharmacyId: () => Id | undefined,
  mayLoad: () => boolean,
) {
  const user = useUserStore()
  const isStaff = computed(() => hasAnyRole(user.userRoles, ['manager', 'customer_service']))

  const params = computed((): PeriodParams | undefined => {
    const [pharmacy_id, column_id, id] = [pharmacyId(), choices.column?.id, choices.period?.id]
    return pharmacy_id && column_id && id ? { pharmacy_id, column_id, id } : undefined
  })

  function usePart<T>(fetch: (period: PeriodParams) => Promise<T>, isWanted = () => isStaff.value) {
    const load = async () => (params.value && isWanted() && mayLoad() ? fetch(params.value) : undefined)
    return useResourceOnce(load, { immediate: false })
  }

  const fetchCounts = async (period: PeriodParams) => (await apiRequest('statisticsNewCampParticipants', period)).data
  const counts = usePart(fetchCounts, () => true)
  const rule = usePart(async (period) => (await apiRequest('getPeriodManagerRedPacket', period)).data ?? {})
  const savedTimes = usePart(({ pharmacy_id, id }) => fetchSavedTimes(pharmacy_id, id))

  function load() {
    for (const part of [counts, rule, savedTimes]) void part.reload()
  }
  watch([params, isStaff], load)

  /** The class times to show: the saved ones, else from the running lesson's unlock to the end of the day. */
  const classTimes = computed(() => {
    if (!rule.data || !savedTimes.data) return undefined
    if (savedTimes.data.start && savedTimes.data.end) return savedTimes.data
    const running = choices.lessons.find(({ live_status }) => live_status === '进行中')
    return running && { start: clockOf(running.unlock_time), end: END_OF_DAY }
  })

  /** At a return only the counts have grown, unless the page was hidden when the rest should have loaded. */
  const renew = () => (counts.data ? counts.renew() : load())

  const name = computed(() => choices.period?.name)
  return reactive({ isStaff, params, name, counts, rule, classTimes, renew, reloadTimes: savedTimes.load })
}
