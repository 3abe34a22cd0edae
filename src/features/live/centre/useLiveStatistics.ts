import { computed, reactive, ref } from 'vue'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { useResource } from '@/composables/useResource'
import { asNumber } from '@/utils/loose'

export type StatisticsQuery = Partial<Record<'pid' | 'liveid' | 'storeid' | 'pname', string>>

/** One live lesson's figures and viewers. The three requests do not wait for one another. */
export function useLiveStatistics({ pid: period_id, liveid: id = '', storeid }: StatisticsQuery) {
  const scope = () => ({ pharmacy_id: storeid || getCurrentPharmacyId(), period_id })
  /** NaN while it is not known. Two answers carry it, and the later one counts. */
  const online = ref(NaN)

  const record = useResource(async () => {
    const { data } = await apiRequest('getPeriodSata', { ...scope(), live_id: id })
    if (data?.online_count !== undefined) online.value = asNumber(data.online_count, NaN)
    return data?.title ? data : undefined
  })

  const counts = useResource(async () => {
    const { data } = await apiRequest('getPeriodUserCount', { ...scope(), id })
    online.value = asNumber(data?.online_count, NaN)
    return asNumber(data?.count)
  })

  const viewers = usePagedList(
    (paging) => apiRequest('getPeriodSataUser', { ...scope(), id, ...paging, is_asc: false }),
    { pageSize: 50, endBy: 'emptyPage' },
  )

  /** Retries all three requests: when the record has failed, the other two most likely have too. */
  const retry = () => Promise.all([record.load(), counts.load(), viewers.reload()])

  return reactive({ record, total: computed(() => counts.data ?? NaN), online, viewers, retry })
}
