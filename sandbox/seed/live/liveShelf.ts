/*
 * Keeps, for each live, the ordered list of products imported into it. An entry holds only what
 * belongs to the live, and `liveProductRecord` joins it with the catalogue's product.
 */
import type { LiveProductRecord } from '@/api/types/liveProduct'
import { sameId } from '@/utils/loose'
import { defineState } from '../../core/state'
import { LiveId, liveRoomOf } from './liveRooms'
import { MallProductId, type MallProduct } from '../shop/mallProducts'

/** A consumer product that has been imported into a live. */
export interface ShelfEntry {
  product_id: number
  is_online: boolean
  on_screen: boolean
  real_sales: number
}

export const shelfEntry = (product_id: number, fields: Partial<ShelfEntry> = {}): ShelfEntry => ({
  product_id,
  is_online: true,
  on_screen: false,
  real_sales: 0,
  ...fields,
})

/**
 * Called once per live, so that each gets its own entries and a sale in one does not count in the
 * others.
 */
const seedShelf = () => [
  shelfEntry(MallProductId.oats, { on_screen: true, real_sales: 356 }),
  shelfEntry(MallProductId.tea),
  shelfEntry(MallProductId.footBath),
  shelfEntry(MallProductId.honey, { is_online: false }),
]

const shelves = defineState(() => new Map(Object.values(LiveId).map((id): [number, ShelfEntry[]] => [id, seedShelf()])))

/** A live's products in the order of its list; change it in place. */
export function shelfOf(liveId: unknown) {
  const { id } = liveRoomOf(liveId)
  // A live without a seeded shelf starts with an empty one, which is stored so that pushes to it
  // last.
  const shelf = shelves().get(id) ?? []
  shelves().set(id, shelf)
  return shelf
}

export const findShelfEntry = (liveId: unknown, productId: unknown) =>
  shelfOf(liveId).find((entry) => sameId(entry.product_id, productId))

export function liveProductRecord(product: MallProduct, entry?: ShelfEntry): LiveProductRecord {
  const { id, name, cover, category_name, sale_price, original_price, stock } = product
  const { is_online, on_screen, real_sales } = entry ?? {}
  // Without an entry, `live_shelved` is false and the three live fields are undefined; an entry
  // that is offline still counts as shelved.
  return {
    id,
    name,
    cover,
    category_name,
    sale_price,
    original_price,
    stock,
    live_shelved: entry !== undefined,
    is_online,
    on_screen,
    real_sales,
  }
}
