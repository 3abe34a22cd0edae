/*
 * Loads the figures of one lesson and pages through the people behind them. A single list serves
 * all tabs: `fetchPage` picks the endpoint and filters from the current tab, record tab, order and
 * keyword. The functions that change one of these therefore set the state first and reload the
 * list afterwards.
 */
import { reactive, ref } from 'vue'
import type { PageParams } from '@/api/types/common'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { useResource } from '@/composables/useResource'

export type LessonStatisticsQuery = Partial<Record<'pid' | 'liveid' | 'storeid' | 'pname', string>>

/** A choice that is left out stands for "全部". */
export interface RepeatFilter {
  /**
   * Three states: true and false each filter, and undefined does not.
   */
  complete?: boolean
  get_redpacket?: boolean
}

/**
 * The type parameter keeps the names as literals, from which `TopTab` and `RecordTab` are derived.
 */
const tabsOf = <Name extends string>(...names: Name[]) => names.map((value) => ({ label: value, value }))

export const TOP_TABS = tabsOf('课程数据', '参与记录', '重粉')
export const RECORD_TABS = tabsOf('仅完播', '未完播', '未播放', '答题正确')

type TopTab = (typeof TOP_TABS)[number]['value']
type RecordTab = (typeof RECORD_TABS)[number]['value']

/**
 * "未播放" has no entry because `fetchPage` sends it to an endpoint of its own before looking here.
 */
const RECORD_FILTERS = { 仅完播: { complete: true }, 未完播: { complete: false }, 答题正确: { answer: true } }

/** The figures of a lesson in one camp period, and the lists of the customers behind them. */
export function useLessonStatistics({ pid: period_id, liveid = '', storeid }: LessonStatisticsQuery) {
  const pharmacy_id = storeid || getCurrentPharmacyId()
  const figures = useResource(
    async () => (await apiRequest('getPeriodSata', { pharmacy_id, live_id: liveid, period_id })).data,
  )

  const tab = ref<TopTab>('课程数据')
  const recordTab = ref<RecordTab>('仅完播')
  const ascending = ref(true)
  const repeatFilter = ref<RepeatFilter>({})
  const typed = ref('')
  // The text last searched for, kept apart from `typed` so that half-typed input does not slip
  // into the request for the next page.
  let keyword = ''

  function fetchPage(paging: PageParams) {
    const params = { pharmacy_id, id: liveid, period_id, ...paging, search: keyword || undefined }
    // This comes first because the repeat list ignores the record tab and the order.
    if (tab.value === '重粉') return apiRequest('getPeriodRepeatUser', { ...params, ...repeatFilter.value })
    const sorted = { ...params, is_asc: ascending.value }
    if (recordTab.value === '未播放') return apiRequest('campLiveUnjoinUserList', sorted)
    return apiRequest('getPeriodSataUser', { ...sorted, ...RECORD_FILTERS[recordTab.value] })
  }

  const list = usePagedList(fetchPage, { pageSize: 50, endBy: 'emptyPage', immediate: false })

  function search(text: string) {
    keyword = text.trim()
    return list.reload()
  }

  function chooseRecords(chosen: RecordTab) {
    recordTab.value = chosen
    // Clears the input field and the keyword in one go, so a search does not carry over to another
    // record tab.
    return search((typed.value = ''))
  }

  function chooseTab(chosen: TopTab) {
    tab.value = chosen
    // "课程数据" shows figures only, so the list is emptied. The other tabs start again at "仅完播"
    // without a search.
    return chosen === '课程数据' ? list.clear() : chooseRecords('仅完播')
  }

  function reverseOrder() {
    ascending.value = !ascending.value
    return list.reload()
  }

  function filterRepeats(filter: RepeatFilter) {
    repeatFilter.value = filter
    return list.reload()
  }

  /** A tap on a figure leads to the people behind it, and presets the filter of "重粉" to match. */
  function openViewers({ finished }: { finished: boolean }) {
    tab.value = '参与记录'
    recordTab.value = '仅完播'
    // Also does the reload that the new tab needs. With `finished` a choice about red packets is
    // kept; without it the filter is emptied.
    return filterRepeats(finished ? { ...repeatFilter.value, complete: true } : {})
  }

  return reactive({
    figures,
    tab,
    recordTab,
    ascending,
    repeatFilter,
    typed,
    list,
    search,
    chooseTab,
    chooseRecords,
    reverseOrder,
    filterRepeats,
    openViewers,
  })
}
