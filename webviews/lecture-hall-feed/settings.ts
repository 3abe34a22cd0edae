/*
 * Turns the page's address into the feed's settings, with a fallback for what the query leaves
 * out.
 */
import { readFeedPosition } from '@/utils/feedPosition'
import { asNumber } from '@/utils/loose'
import { splitAddress } from '@/utils/url'

export type FeedSettings = ReturnType<typeof readSettings>

/** Reads the `LectureFeedQuery` of the page's address. */
export function readSettings(search: string) {
  const { query } = splitAddress(search)
  const { page, page_size, index } = readFeedPosition(query)
  // A negative `status_bar` becomes 0. Complaints are shown unless `show_complain` is exactly '0',
  // so a missing value shows them.
  return {
    initialId: query.initial_id ?? '',
    categoryId: query.category_id ?? '',
    entryPage: page,
    pageSize: page_size,
    entryIndex: index,
    statusBar: Math.max(asNumber(query.status_bar), 0),
    initialCover: query.initial_cover ?? '',
    listsScienceLives: query.list_source === 'popular_science',
    showsComplaint: query.show_complain !== '0',
    selfStartMs: query.harmony === '1' ? 800 : 1500,
  }
}
