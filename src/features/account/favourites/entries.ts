/*
 * Brings saved medicines and medicine sets into one flat shape and describes the two lists that
 * show them, favourites and browsing history. A kind names its texts, its requests and the id by
 * which an entry is deleted, so that `useCollection` can serve both.
 */
import type { CollectionRow } from '@/api/types/collection'
import type { Id } from '@/api/types/common'
import type { SavedRow } from '@/features/shop/medicines/productCard'
import { asList, asRecord, firstText } from '@/utils/loose'

/** `id` is that of the list's row. */
type Entry = SavedRow & { id: Id }

/** A row made flat, as the shop's product card reads it. */
export function toEntry({ medicine, medicine_set, ...row }: CollectionRow): Entry {
  if (!medicine_set) {
    const min_price = medicine?.min_price ?? 0
    // The row is spread after the medicine so that its own id wins: medicine 7 in row 31 gives
    // `id` 31 and `medicine_id` 7.
    return { ...medicine, ...row, min_price, medicine_id: medicine?.id, sourceWeb: 'history' }
  }
  const [picture] = asList(medicine_set.images)
  return {
    ...row,
    medicine_set,
    medicine_name: medicine_set.title,
    image: firstText(picture, asRecord(picture).url),
    min_price: medicine_set.min_price ?? 0,
    isCombo: true,
  }
}

const FAVOURITES = {
  title: '我的收藏',
  emptyText: '暂无收藏~',
  listEntry: 'getCollectionList',
  deleteEntry: 'delCollection',
  // Favourites are deleted by the product they hold, history by the row itself.
  deletionId: (entry: Entry) => entry.medicine_set_id || entry.medicine_id,
} as const

const HISTORY = {
  title: '浏览记录',
  emptyText: '暂无浏览~',
  listEntry: 'getBrowseHistory',
  deleteEntry: 'delBrowseHistory',
  deletionId: (entry: Entry) => entry.id,
} as const

export type CollectionKind = typeof FAVOURITES | typeof HISTORY

export const kindOfMode = (mode?: string): CollectionKind => (!mode || mode === '1' ? FAVOURITES : HISTORY)
