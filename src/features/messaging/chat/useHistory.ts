import { reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { useLatest } from '@/composables/useLatest'
import { toImUid } from '@/utils/imUid'
import { learnProfiles, readHistoryPage } from './historyPage'
import { log } from './log'
import type { Parties } from './parties'
import type { Timeline } from './timeline'

const PAGE_SIZE = 20

export type History = ReturnType<typeof useHistory>

/** Fetches a chat's history into its timeline, page by page from the newest. Neither load rejects. */
export function useHistory(parties: Parties, timeline: Timeline, markRead: () => void) {
  const { peer, isOwn, ownUid } = parties
  const latest = useLatest()
  const loading = ref(false)
  /** The newest page failed, so messages may be missing until it loads. */
  const failed = ref(false)
  let nextPage = 1
  let hasMore = false

  async function fetchPage(page: number) {
    const owner_im_uid = toImUid(ownUid()) || undefined
    const params = { im_uid: toImUid(peer.unionId), owner_im_uid, page, page_size: PAGE_SIZE }
    const { entries, hasMore } = readHistoryPage((await apiRequest('wukongMessageChat', params)).data, isOwn)
    const lines = entries.map(({ line }) => line)
    learnProfiles(entries, parties)
    if (lines.some(({ flow, is_read }) => flow === 'in' && is_read === false)) markRead()
    return { lines, hasMore }
  }

  /** Resolves with undefined when the page failed or a newer load has overtaken it. */
  async function load(number: number) {
    const isLatest = latest.begin()
    loading.value = true
    const page = await fetchPage(number).catch((error: unknown) => log.error('加载历史消息失败', error))
    if (!isLatest()) return undefined
    loading.value = false
    if (number === 1) failed.value = !page
    if (!page) return undefined
    nextPage = number + 1
    hasMore = page.hasMore
    return page.lines
  }

  async function loadNewest() {
    if (!peer.unionId) return log.warn('缺少 unionId，无法加载历史消息')
    const lines = await load(1)
    if (lines) timeline.replaceHistory(lines)
  }

  /** `onArrival` runs just before the timeline grows. */
  async function loadOlder(onArrival: () => void): Promise<void> {
    const lines = hasMore && !loading.value ? await load(nextPage) : undefined
    if (!lines) return
    onArrival()
    const added = timeline.prependHistory(lines)
    // After a long conversation a whole page may hold only lines that already came live. Then load the next.
    const mayAllBeKnown = (nextPage - 1) * PAGE_SIZE <= timeline.lines.value.length
    if (!added && mayAllBeKnown) await loadOlder(onArrival)
  }

  return reactive({ loading, failed, loadNewest, loadOlder })
}
