import { reactive, ref } from 'vue'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest, tryRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { useResource } from '@/composables/useResource'
import { asNumber } from '@/utils/loose'

export type StatisticsQuery = Partial<Record<'pid' | 'liveid' | 'storeid' | 'pname', string>>

/** One live lesson's figures and viewers. The three requests do not wait for one another. */
export function useLiveStatistics({ pid: period_id, liveid: id = '', storeid }: StatisticsQuery) {
  const scope = () => ({ pharmacy_id: storeid || getCurrentPharmacyId(), period_id })
  // The counts are NaN while they are not known.
  const total = ref(NaN)
  /** Two answers carry it, and the later one counts. */
  const online = ref(NaN)

  const record = useResource(async () => {
    const { data } = await apiRequest('getPeriodSata', { ...scope(), live_id: id })
    if (data?.online_count !== undefined) online.value = asNumber(data.online_count, NaN)
    return data?.title ? data : undefined
  })

  async function loadCounts() {
    const answer = await tryRequest('getPeriodUserCount', { ...scope(), id })
    if (!answer) return
    total.value = asNumber(answer.data?.count)
    online.value = asNumber(answer.data?.online_count, NaN)
  }

  const viewers = usePagedList(
    (paging) => apiRequest('getPeriodSataUser', { ...scope(), id, ...paging, is_asc: false }),
    { pageSize: 50, endBy: 'emptyPage' },
  )

  /** Retries all three requests: when the record has failed, the other two most likely have too. */
  const retry = () => Promise.all([record.load(), loadCounts(), viewers.reload()])

  void loadCounts()

  return reactive({ record, total, online, viewers, retry })
}
