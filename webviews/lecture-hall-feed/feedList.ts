import { reactive } from 'vue'
import { log } from './log'
import type { FeedSettings } from './settings'
import type { FeedSource, LectureFeedItem } from './source'

const HEAD_PREFETCH = 2
const TAIL_PREFETCH = 3
/** A server that ignores the paging would otherwise be asked for ever. */
const MOST_PAGES_IN_A_ROW = 5

/** 1 towards the next item, -1 towards the one before. */
export type Direction = 1 | -1

export type FeedList = ReturnType<typeof createFeedList>

/** The items loaded so far and the place among them. The list grows at both ends, one request at a time. */
export function createFeedList(source: FeedSource, { entryPage, pageSize, initialId, entryIndex }: FeedSettings) {
  const items: LectureFeedItem[] = []
  const knownIds = new Set<string>()
  let current = 0
  let firstPage = entryPage
  let lastPage = entryPage
  let isTailFinished = false
  let isLoading = false

  /** Reactive, so that a panel shows what the detail adds. */
  function adopt(row: LectureFeedItem) {
    knownIds.add(row.id)
    return reactive(row)
  }

  const adoptNew = (rows: LectureFeedItem[]) => rows.flatMap((row) => (knownIds.has(row.id) ? [] : [adopt(row)]))

  async function loadEntry() {
    const rows = await source.fetchPage(entryPage)
    items.push(...rows.map(adopt))
    isTailFinished = rows.length < pageSize
    // What has been published since the user saw the list may have pushed the item to the next page.
    if (initialId && !knownIds.has(initialId) && !isTailFinished) await tail.grow()
    const found = initialId ? items.findIndex(({ id }) => id === initialId) : -1
    current = found >= 0 ? found : Math.min(entryIndex, rows.length - 1)
  }

  const tail = {
    isShort: () => !isTailFinished && current >= items.length - TAIL_PREFETCH,
    async grow() {
      const rows = await source.fetchPage(lastPage + 1)
      const added = adoptNew(rows)
      items.push(...added)
      lastPage++
      isTailFinished = rows.length < pageSize
      return added.length
    },
  }

  const head = {
    isShort: () => firstPage > 1 && current <= HEAD_PREFETCH,
    async grow() {
      const added = adoptNew(await source.fetchPage(firstPage - 1))
      items.unshift(...added)
      current += added.length
      firstPage--
      return added.length
    },
  }

  /** One page, or more past pages that hold only repeats. After a failure the next swipe asks again. */
  async function fill(end: typeof head, onGrowth: () => void) {
    try {
      for (let pages = 0; pages < MOST_PAGES_IN_A_ROW && end.isShort(); pages++) {
        if (await end.grow()) return onGrowth()
      }
    } catch (error) {
      log.warn('prefetch', error)
    }
  }

  /** Loads more at each end that is near, in turn. Never rejects. */
  async function prefetch(onGrowth: () => void) {
    if (isLoading || !items.length) return
    isLoading = true
    await fill(tail, onGrowth)
    await fill(head, onGrowth)
    isLoading = false
  }

  return {
    loadEntry,
    prefetch,
    /** The current item, or the one so many places from it. */
    at: (offset = 0): LectureFeedItem | undefined => items[current + offset],
    step: (direction: Direction) => void (current += direction),
  }
}
