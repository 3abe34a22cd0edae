import { reactive, shallowReactive } from 'vue'
import type { Id } from '@/api/types/common'
import type { CampPeriod, CourseColumn, PeriodLesson } from '@/api/types/course'
import { apiRequest, unasked } from '@/common/request'
import { useLatest } from '@/composables/useLatest'
import { useRenewal } from '@/composables/useRenewal'
import { ignore } from '@/utils/async'
import { ignoreApiError } from '@/utils/failure'
import { asList, isPresent, sameId } from '@/utils/loose'

interface Choices {
  columns: CourseColumn[]
  column?: CourseColumn
  periods: CampPeriod[]
  period?: CampPeriod
  lessons: PeriodLesson[]
}

interface CatalogueOptions {
  /** Off for a page that needs only a column and a period. */
  withLessons?: boolean
  /** The lessons that are lives, in place of the recorded ones. */
  onlyLives?: boolean
  fetchColumns?: typeof fetchCourseColumns
}

const fetchCourseColumns = (pharmacy_id: Id): Promise<{ data?: CourseColumn[] | null }> =>
  apiRequest('getColumnPeriod', { pharmacy_id, page: 1, page_size: 999 })

export type LessonCatalogue = ReturnType<typeof useLessonCatalogue>

/**
 * A pharmacy's columns, a column's periods and a period's lessons. Each choice empties what lies below it
 * and goes on with the first entry there, so a lesson never stands under another's period.
 */
export function useLessonCatalogue(options: CatalogueOptions = {}) {
  const { withLessons = true, onlyLives, fetchColumns = fetchCourseColumns } = options
  const choices = shallowReactive<Choices>({ columns: [], periods: [], lessons: [] })
  const state = reactive({ loading: false, failed: false, retry: ignore as () => unknown })
  const latest = useLatest()
  let pharmacy_id: Id = ''

  async function load<Row>(fetch: () => Promise<{ data?: Row[] | null }>, take: (rows: Row[]) => unknown) {
    const isLatest = latest.begin()
    Object.assign(state, { loading: true, failed: false, retry: () => load(fetch, take) })
    const answer = await fetch().catch(ignoreApiError)
    if (!isLatest()) return
    Object.assign(state, { loading: false, failed: !answer })
    if (answer) await take(asList(answer.data).filter(isPresent))
  }

  const fetchPeriods = () => apiRequest('getCampPeriod', { pharmacy_id, column_id: choices.column?.id ?? '' })

  const fetchLessons = () =>
    apiRequest('getBindCampPeriod', {
      pharmacy_id,
      column_id: choices.column?.id ?? '',
      id: choices.period?.id ?? '',
      is_live: onlyLives,
    })

  async function choosePeriod(period?: CampPeriod) {
    Object.assign(choices, { period, lessons: [] })
    if (withLessons && period) await load(fetchLessons, (lessons) => (choices.lessons = lessons))
  }

  // Periods are added, and lessons begin and end, while the user looks elsewhere.
  async function renew() {
    if (!withLessons || !choices.column || state.loading || state.failed) return
    const isLatest = latest.begin()
    const [periods, lessons] = await Promise.all([
      unasked(fetchPeriods).catch(ignoreApiError),
      choices.period && unasked(fetchLessons).catch(ignoreApiError),
    ])
    if (!isLatest()) return
    if (lessons) choices.lessons = asList(lessons.data).filter(isPresent)
    if (periods) return renewPeriods(asList(periods.data).filter(isPresent))
  }
  useRenewal(renew, { onReturn: 'load' })

  function renewPeriods(periods: CampPeriod[]) {
    choices.periods = periods
    const chosen = periods.find(({ id }) => sameId(id, choices.period?.id))
    if (!chosen) return choosePeriod(periods[0])
    // An equal record stays the same object, so that what the page has loaded for it stays too.
    if (JSON.stringify(chosen) !== JSON.stringify(choices.period)) choices.period = chosen
  }

  async function chooseColumn(column?: CourseColumn) {
    latest.cancel()
    Object.assign(choices, { column, periods: [], period: undefined, lessons: [] })
    if (!column) return
    await load(fetchPeriods, (periods) => {
      choices.periods = periods
      return choosePeriod(periods[0])
    })
  }

  async function choosePharmacy(id: Id) {
    pharmacy_id = id
    choices.columns = []
    void chooseColumn(undefined)
    await load(
      () => fetchColumns(pharmacy_id),
      (columns) => {
        choices.columns = columns
        return chooseColumn(columns[0])
      },
    )
  }

  return { choices, state, choosePharmacy, chooseColumn, choosePeriod }
}
