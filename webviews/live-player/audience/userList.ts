/*
 * Holds the state of one paged user list: its kind, search keyword, rows and loading flags.
 * Opening or filtering goes through reload, which empties the list and fetches page 1, and
 * loadMore appends the page that follows. Each fetch supersedes the one before it, so only the
 * newest answer can change the rows.
 */
import { reactive, ref, shallowRef } from 'vue'
import type { ApiResult } from '@/api/types/common'
import { createLatest } from '@/utils/async'
import { ignoreApiError } from '@/utils/failure'
import {
  buildLiveUserListRow,
  extractListRows,
  hasMorePages,
  isBanList,
  LIVE_USER_PAGE_SIZE,
  type LiveUserListKind,
  type LiveUserListRow,
} from '@/utils/liveUserList'
import type { UserListQuery } from './listRequests'

export type UserList = ReturnType<typeof createUserList>

/** The one open list. An answer to an earlier opening or search is dropped. */
export function createUserList(request: (query: UserListQuery) => Promise<ApiResult | undefined>) {
  /** None while the panel is closed. */
  const kind = ref<LiveUserListKind>()
  const rows = shallowRef<LiveUserListRow[]>([])
  const loading = ref(false)
  const hasMore = ref(false)
  const latest = createLatest()
  let keyword = ''
  let loadedPages = 0

  async function fetchNextPage() {
    const asked = kind.value
    // hasMore can still be true after the panel closes, so loadMore may get here with no kind set.
    if (!asked) return
    const isLatest = latest.begin()
    loading.value = true
    const answer = await request({ kind: asked, page: loadedPages + 1, keyword }).catch(ignoreApiError)
    // Once a newer fetch has begun, loading belongs to it, so an overtaken answer must leave
    // before clearing the flag.
    if (!isLatest()) return
    loading.value = false
    // A failed page is not counted: if page 2 fails, loadedPages stays 1 and hasMore is unchanged,
    // so the next loadMore asks for page 2 again.
    if (!answer) return

    const items = extractListRows(answer)
    // Indexes run on across pages: with 20 rows held, the first new one is built with index 20.
    const added = items.map((item, index) => buildLiveUserListRow(item, asked, rows.value.length + index))
    // The ref is shallow, so a new array is assigned; a push would not be noticed.
    rows.value = [...rows.value, ...added]
    loadedPages++
    hasMore.value = !isBanList(asked) && hasMorePages(answer.data, items.length, LIVE_USER_PAGE_SIZE, loadedPages)
  }

  function reload() {
    rows.value = []
    hasMore.value = false
    loadedPages = 0
    return fetchNextPage()
  }

  function applyUserListFilter(text: string) {
    keyword = text.trim()
    return reload()
  }

  function openUserListPanel(opened: LiveUserListKind) {
    kind.value = opened
    return applyUserListFilter('')
  }

  function closeUserListPanel() {
    // Keeps an answer still under way from filling the closed list.
    latest.cancel()
    kind.value = undefined
  }

  async function loadMore() {
    if (hasMore.value && !loading.value) await fetchNextPage()
  }

  return reactive({
    kind,
    rows,
    loading,
    hasMore,
    openUserListPanel,
    closeUserListPanel,
    applyUserListFilter,
    reload,
    loadMore,
  })
}
