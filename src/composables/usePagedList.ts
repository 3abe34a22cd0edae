import { computed, reactive, ref, type Ref } from 'vue'
import type { PageParams } from '@/api/types/common'
import { unasked } from '@/common/request'
import { ignoreApiError } from '@/utils/failure'
import { asList, asNumber, isPresent } from '@/utils/loose'
import { useAppEvent } from './useAppEvent'
import { useLatest } from './useLatest'
import { useRenewal, type RenewalOptions } from './useRenewal'

export interface Page<Row> {
  data?: Row[] | null
  total?: number
}

/** What a view needs of a list. */
export interface ListState {
  rows: readonly unknown[]
  loading: boolean
  finished: boolean
  failed: boolean
  loadMore(): unknown
}

export interface PagedListOptions<Filter extends object = object, Row = unknown> extends RenewalOptions {
  /** Read for page 1 and sent with every page: later pages keep to it, whatever has been typed or tapped since. */
  filter?: () => Filter
  pageSize?: number
  /** "shortPage": a page with fewer rows than asked for, or reaching `total`. An empty page ends every list. */
  endBy?: 'shortPage' | 'emptyPage' | 'total'
  /** For `remove`. A list with it also drops rows that it already has, which new rows above have pushed to a later page. */
  idOf?: (row: Row) => unknown
  /** Load the first page at once. */
  immediate?: boolean
  /** For a message of the page's own; a load that has been superseded reports nothing. */
  onFailure?: (error: unknown) => void
}

/** A list that grows page by page. The newest reset wins over late answers, and a failed page is asked for again. */
export function usePagedList<Row, Filter extends object = object>(
  fetchPage: (params: PageParams & Filter) => Promise<Page<Row>>,
  options: PagedListOptions<Filter, Row> = {},
) {
  const { filter, pageSize = 10, endBy = 'shortPage', idOf, immediate = true, onReturn, onFailure } = options
  const rows = ref([]) as Ref<Row[]>
  const loading = ref(false)
  const refreshing = ref(false)
  const finished = ref(false)
  const failed = ref(false)
  const isEmpty = computed(() => finished.value && rows.value.length === 0)
  const latest = useLatest()
  // The server sends an id that is missing as 0 or "", too. Such rows are not one another.
  const nameOf = (row: Row) => idOf?.(row) || row
  let nextPage = 1
  let filterInForce = {} as Filter
  let isRenewing = false

  function isLastPage(received: number, held: number, total: number) {
    if (received === 0) return true
    if (endBy === 'emptyPage') return false
    const reachedTotal = total > 0 && held >= total
    return reachedTotal || (endBy === 'shortPage' && received < pageSize)
  }

  /** Asks for a page, and gives what it adds to the rows before it. */
  async function fetchAfter(earlier: Row[], page: number) {
    const answer = await fetchPage({ page, page_size: pageSize, ...filterInForce })
    const received = asList(answer.data)
    const held = new Set(earlier.map(nameOf))
    const all = [...earlier, ...received.filter((row) => isPresent(row) && !held.has(nameOf(row)))]
    return { all, isLast: isLastPage(received.length, all.length, asNumber(answer.total)) }
  }

  async function load() {
    const isLatest = latest.begin()
    loading.value = true
    failed.value = false
    try {
      if (filter && nextPage === 1) filterInForce = filter()
      const { all, isLast } = await fetchAfter(nextPage === 1 ? [] : rows.value, nextPage)
      if (!isLatest()) return
      rows.value = all
      finished.value = isLast
      nextPage++
    } catch (error) {
      if (isLatest()) {
        failed.value = true
        onFailure?.(error)
      }
      ignoreApiError(error)
    } finally {
      if (isLatest()) {
        loading.value = refreshing.value = false
        if (isRenewing) void loadShownPages()
      }
    }
  }

  function rewind() {
    latest.cancel()
    isRenewing = false
    nextPage = 1
    loading.value = refreshing.value = finished.value = failed.value = false
  }

  /** Empties the list and drops the answers under way. */
  function clear() {
    rewind()
    rows.value = []
  }

  /** Starts over for another filter: the old rows go at once. */
  function reload() {
    clear()
    return load()
  }

  /** Starts over for the same filter: the old rows stay until the first page replaces them. */
  function refresh() {
    rewind()
    refreshing.value = true
    return load()
  }

  async function loadShownPages() {
    const isLatest = latest.begin()
    isRenewing = true
    const shown = Math.max(1, nextPage - 1, Math.ceil(rows.value.length / pageSize))
    let [page, found] = [0, { all: [] as Row[], isLast: false }]
    try {
      while (page < shown && !found.isLast && isLatest()) {
        const [earlier, next] = [found.all, ++page]
        found = await unasked(() => fetchAfter(earlier, next))
      }
      if (!isLatest()) return
      rows.value = found.all
      finished.value = found.isLast
      failed.value = false
      nextPage = page + 1
    } catch (error) {
      if (isLatest()) failed.value ||= loading.value
      ignoreApiError(error)
    } finally {
      if (isLatest()) isRenewing = loading.value = refreshing.value = false
    }
  }

  /**
   * Loads the pages on screen again, for a list that may have changed behind the user's back. Nothing of that shows: the
   * rows stay until all are there, and the user keeps their place. A scroll or `remove` goes first; the renewal then starts
   * over.
   */
  async function renew() {
    const hasBegun = loading.value || rows.value.length || finished.value || failed.value
    if (hasBegun) await loadShownPages()
  }

  async function loadMore() {
    if (!loading.value && !finished.value) await load()
  }

  /**
   * Takes out a row that the server no longer lists here. Its later rows have moved up by one, so the page that the list
   * now ends in is loaded again.
   */
  async function remove(row: Row) {
    rows.value = rows.value.filter((other) => nameOf(other) !== nameOf(row))
    nextPage = Math.min(nextPage, Math.floor(rows.value.length / pageSize) + 1)
    if (!finished.value) await load()
    else if (isRenewing) void loadShownPages()
  }

  // It may have failed for want of the sign-in.
  useAppEvent('loginUpdata', () => failed.value && load())
  if (immediate) void load()
  useRenewal(renew, { onReturn })
  return reactive({
    rows,
    loading,
    refreshing,
    finished,
    failed,
    isEmpty,
    clear,
    reload,
    refresh,
    renew,
    loadMore,
    remove,
  })
}
