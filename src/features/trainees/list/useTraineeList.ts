/*
 * Joins a paged trainee list to its filter panel through two states of one filter. The panel edits
 * a reactive draft, and `apply` or `reset` snapshots it into `applied`, which the page requests
 * read, so paging does not pick up half-made edits. The same snapshot holds the query for the
 * recipient picker.
 */
import { reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useLatest } from '@/composables/useLatest'
import { usePagedList } from '@/composables/usePagedList'
import { toast } from '@/platform/feedback'
import { ALL, fetchColumnChoices, fetchPeriods, type CourseChoice } from '../record/courseChoices'
import { filterParams, firstFilter, type PreparedSearch, type SearchType, type SearchTypes } from './traineeFilter'

export type TraineeSearch = ReturnType<typeof useTraineeList>['search']

/** The pharmacy's trainees under a filter. What is changed in the filter's panel counts only once it is applied. */
export function useTraineeList(types: SearchTypes, prepared?: PreparedSearch) {
  const columns = ref<CourseChoice[]>([])
  const periods = ref<CourseChoice[]>([])
  const draft = reactive(firstFilter(types, prepared))
  const latestPeriods = useLatest()

  // A choice missing from the list, or an empty list, gives -1 from findIndex, which is raised to
  // 0, the place of "全部".
  const positionOf = (choices: CourseChoice[], { id }: CourseChoice) =>
    Math.max(
      choices.findIndex((choice) => choice.id === id),
      0,
    )

  const takeDraft = () => ({
    params: filterParams(draft),
    recipientsQuery: {
      columnIndex: positionOf(columns.value, draft.column),
      campIndex: positionOf(periods.value, draft.period),
      search: draft.colleague?.name ?? draft.text,
      colleagueId: draft.colleague?.id,
    },
  })

  let applied = takeDraft()
  const list = usePagedList((paging) => apiRequest('getStudentList', { ...paging, ...applied.params }), {
    pageSize: 5,
    idOf: ({ id }) => id,
    onReturn: 'load',
    onFailure: () => toast('网络错误，请重试'),
  })

  /** Loads the columns unless they are there: whatever offers them asks again, since the first request may have failed. */
  async function ensureColumns() {
    if (!columns.value.length) columns.value = await fetchColumnChoices()
  }

  // Periods belong to one column, so the old choice and list go before the new ones are requested.
  // If column A and then B are chosen quickly, A's late answer is dropped because `isLatest` no
  // longer holds for it.
  async function chooseColumn(column: CourseChoice) {
    const isLatest = latestPeriods.begin()
    Object.assign(draft, { column, period: ALL })
    periods.value = []
    const loaded = column.id ? await fetchPeriods(column.id) : undefined
    if (loaded && isLatest()) periods.value = [ALL, ...loaded]
  }

  const chooseType = (type: SearchType) => void Object.assign(draft, { type, text: '', colleague: undefined })

  function apply() {
    applied = takeDraft()
    return list.reload()
  }

  function reset() {
    // Needs no await: the draft is cleared synchronously, and ALL has an empty id, so no periods
    // are fetched. `apply` below therefore already reads the cleared draft.
    void chooseColumn(ALL)
    chooseType(types[0])
    return apply()
  }

  void ensureColumns()
  useAppEvent('refreshData', list.reload)

  return {
    list,
    search: reactive({ types, columns, periods, draft, ensureColumns, chooseColumn, chooseType, apply, reset }),
    /** The filter in the terms of the recipient picker. */
    recipientsQuery: () => applied.recipientsQuery,
  }
}
