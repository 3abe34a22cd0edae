/*
 * Counts the sign-ups of one camp period in total, today, yesterday and this month, and pages
 * through the people who signed up. The four counts share one endpoint and differ only in the span
 * they send, each as a resource of its own.
 */
import dayjs from 'dayjs'
import { reactive, ref } from 'vue'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { useResource } from '@/composables/useResource'
import { monthToDate, type DateRange } from '@/utils/date'
import { createLogger } from '@/utils/logger'

const log = createLogger('signUpStatistics')

/** How the sign-up of a camp period went: counts for four spans of time, and the customers who signed up. */
export function useSignUpStatistics(periodId: string) {
  const period = { pharmacy_id: getCurrentPharmacyId(), id: periodId }

  /** The next load may come on another day. */
  function useCounts(daysNow?: () => DateRange) {
    return useResource(async () => {
      // Called inside the loader, so that "today" is worked out at each load and not once at
      // setup.
      const days = daysNow?.()
      const span = { start_time: days ? `${days.start} 00:00:00` : '', end_time: days ? `${days.end} 23:59:59` : '' }
      return (await apiRequest('getColumn_period_enroll', { ...period, ...span })).data
    })
  }

  // A range of a single day: with a count of 1 on 1 March 2025, both ends are 2025-02-28.
  function daysAgo(count: number) {
    const day = dayjs().subtract(count, 'day').format('YYYY-MM-DD')
    return { start: day, end: day }
  }

  const total = useCounts()
  const spans = {
    今日报名: useCounts(() => daysAgo(0)),
    昨日报名: useCounts(() => daysAgo(1)),
    本月报名: useCounts(() => monthToDate()),
  }

  const typed = ref('')
  const list = usePagedList((params) => apiRequest('getEnrolluser', { ...period, ...params }), {
    // A function, so that it gives the text typed by the time it is called.
    filter: () => ({ search: typed.value }),
    pageSize: 20,
    immediate: false,
    onFailure: (error) => log.error('获取报名用户失败:', error),
  })

  return reactive({ total, spans, typed, list })
}
