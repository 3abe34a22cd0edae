import { reactive, ref, shallowRef } from 'vue'
import type { ApiResult } from '@/api/types/common'
import { createLatest } from './async'
import { ignoreApiError } from './failure'
import {
  buildLiveUserListRow,
  extractListRows,
  hasMorePages,
  isBanList,
  LIVE_USER_PAGE_SIZE,
  liveBanTypes,
  type LiveUserListKind,
  type LiveUserListRow,
} from './liveUserList'

export interface UserListQuery {
  kind: LiveUserListKind
  page: number
  keyword: string
}

/** The entry and the parameters that fetch a page. The viewer's web page and the anchor's page each send them their way. */
export function userListCall({ kind, page, keyword }: UserListQuery, liveId: string, pharmacy_id: string) {
  const nickname = keyword || undefined
  if (isBanList(kind)) {
    return ['liveStreamingBlackCheck', { pharmacy_id, id: liveId, type: liveBanTypes[kind], nickname }] as const
  }
  const search = { live_id: liveId, page, page_size: LIVE_USER_PAGE_SIZE, nickname }
  return kind === 'managers'
    ? (['liveStreamingLiveManagers', search] as const)
    : (['liveStreamingRoomUsers', { pharmacy_id, ...search }] as const)
}

export type UserList = ReturnType<typeof createUserList>

/** The one open list of a live room's users. An answer to an earlier opening or search is dropped. */
export function createUserList(request: (query: UserListQuery) => Promise<ApiResult | undefined>) {
  /** None while the panel is closed. */
  const kind = ref<LiveUserListKind>()
  const rows = shallowRef<LiveUserListRow[]>([])
  const loading = ref(false)
  const failed = ref(false)
  const hasMore = ref(false)
  const latest = createLatest()
  /** The search field. Every load of a first page reads it, and the later pages keep to that text. */
  const keyword = ref('')
  let searched = ''
  let loadedPages = 0

  async function fetchNextPage() {
    const asked = kind.value
    if (!asked) return
    const isLatest = latest.begin()
    loading.value = true
    failed.value = false
    const answer = await request({ kind: asked, page: loadedPages + 1, keyword: searched }).catch(ignoreApiError)
    if (!isLatest()) return
    loading.value = false
    failed.value = !answer
    if (!answer) return

    const items = extractListRows(answer)
    const added = items.map((item, index) => buildLiveUserListRow(item, asked, rows.value.length + index))
    rows.value = [...rows.value, ...added]
    loadedPages++
    hasMore.value = !isBanList(asked) && hasMorePages(answer.data, items.length, LIVE_USER_PAGE_SIZE, loadedPages)
  }

  function reload() {
    searched = keyword.value.trim()
    rows.value = []
    hasMore.value = false
    loadedPages = 0
    return fetchNextPage()
  }

  function openUserListPanel(opened: LiveUserListKind) {
    kind.value = opened
    keyword.value = ''
    return reload()
  }

  function closeUserListPanel() {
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
    failed,
    hasMore,
    openUserListPanel,
    closeUserListPanel,
    keyword,
    reload,
    loadMore,
  })
}
