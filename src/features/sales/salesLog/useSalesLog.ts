/*
 * Lists the sales orders of one type by page, narrowed by a search text, a staff member and a
 * range of days. The range being edited in `filter` is a draft: `openFilter` fills it from the
 * dates in use, and `applyFilter` puts it into effect and reloads.
 */
import { reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { usePagedList } from '@/composables/usePagedList'
import { useRunningRange } from '@/composables/useRunningRange'
import { useStaffChoice } from '@/features/sales/team/useStaffChoice'
import { dayBounds, monthToDate, toISO8601 } from '@/utils/date'

interface SalesLogOptions {
  /** A `SalesOrderFilter`. */
  type: string
  pharmacy_id?: Id
  forManager: boolean
}

export function useSalesLog({ type, pharmacy_id, forManager }: SalesLogOptions) {
  const staff = useStaffChoice(pharmacy_id, { offered: forManager })
  const dates = useRunningRange(() => monthToDate(1))
  const filter = reactive({ visible: false, dates: dates.value })

  const search = ref('')

  const list = usePagedList(
    (params) => {
      // Read at each request, so a page always uses the applied dates and never the draft.
      const { start, end } = dayBounds(dates.value)
      const created = { created_time_start: toISO8601(start), created_time_end: toISO8601(end) }
      return apiRequest('getMarketingList', { ...params, ...created, order_status: type, pharmacy_id })
    },
    {
      // An empty staff id becomes undefined, which leaves the list open to all staff.
      filter: () => ({ search: search.value, phone_user_id: staff.chosen.id || undefined }),
      pageSize: 20,
      endBy: 'emptyPage',
      idOf: ({ id }) => id,
    },
  )

  useAppEvent('modifyDrugOrder', () => list.renew())

  const openFilter = () => Object.assign(filter, { visible: true, dates: dates.value })
  // A name that matches no option keeps the present choice.
  const chooseStaff = (name: string) =>
    (staff.chosen = staff.options.find((option) => option.name === name) ?? staff.chosen)

  function applyFilter() {
    dates.value = filter.dates
    return list.reload()
  }

  return { list, search, staff, filter, openFilter, chooseStaff, applyFilter }
}
