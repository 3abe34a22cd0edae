/*
 * Manages the products attached to a live: importing, ordering, putting on sale, showing on screen
 * and counting sales. A product first joins the shelf offline, is then put online and only after
 * that can go on screen; the steps back run in reverse. Requests that change the shelf check for
 * staff of the live's pharmacy, and changes are announced to the room. The sandbox controls share
 * the same helpers, and the screen request calls its control directly.
 */
import type { Id } from '@/api/types/common'
import { isTrue, sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { notFound, paged, refuse } from '../../core/answers'
import { ask, control, oneOf, startingWith } from '../../core/controls'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { aLive, LiveId, liveRoomOf } from '../../seed/live/liveRooms'
import { findShelfEntry, liveProductRecord, shelfEntry, shelfOf } from '../../seed/live/liveShelf'
import { MallProductId, mallProducts } from '../../seed/shop/mallProducts'
import type { User } from '../../seed/account/users'
import { postLiveNotice } from './liveControls'

interface ProductKey {
  live_id: Id
  product_id: Id
}

const requireStaffOfLive = (user: User, liveId: Id) => requireStaffOf(user, liveRoomOf(liveId).pharmacy_id)

/**
 * Stops with a not-found answer when the product is not on the shelf, so callers can use the entry
 * without a check.
 */
const entryOf = ({ live_id, product_id }: ProductKey) => findShelfEntry(live_id, product_id) ?? notFound('商品未导入')

const announce = ({ live_id, product_id }: ProductKey, subType: string, fields: object = {}) =>
  void postLiveNotice(live_id, subType, { live_quote_id: product_id, ...fields })

/**
 * Removes the entry from the shelf array in place and returns it in an array of one. Because
 * entryOf stops on a missing product, indexOf cannot yield -1 here, which would make splice remove
 * the last entry.
 */
function takeOffShelf(key: ProductKey) {
  const shelf = shelfOf(key.live_id)
  return shelf.splice(shelf.indexOf(entryOf(key)), 1)
}

const aProduct = (first: number) =>
  oneOf('Product', () =>
    startingWith(
      first,
      shelfOf(LiveId.live).map(({ product_id }) => [product_id, mallProducts().get(product_id).name]),
    ),
  )

export const setProductOnScreen = control(
  'live/live-product-on-screen',
  "Put one of a live's products on screen, in place of the one before, or take it off",
  { live_id: aLive(), product_id: aProduct(MallProductId.tea), on_screen: ask('On screen', true) },
  ({ on_screen, ...key }: ProductKey & { on_screen: boolean }) => {
    const entry = entryOf(key)
    // The online test applies only to putting a product on screen; taking one off is always let
    // through.
    if (on_screen && !entry.is_online) refuse('请先上架')
    // Clearing the whole shelf first, this entry included, leaves at most one product on screen
    // once the flag is set below.
    if (on_screen) for (const other of shelfOf(key.live_id)) other.on_screen = false
    entry.on_screen = on_screen
    announce(key, on_screen ? 'product_up_screen' : 'product_down_screen')
  },
)

export const sellLiveProduct = control(
  'live/sell-live-product',
  "Let other viewers buy one of a live's products, which raises its hot-sales count",
  { live_id: aLive(), product_id: aProduct(MallProductId.oats), quantity: ask('How many', 12) },
  ({ quantity, ...key }: ProductKey & { quantity: number }) => {
    const entry = entryOf(key)
    // The notice carries the new running total, not the quantity just sold: 30 sold plus 12
    // announces 42.
    entry.real_sales += quantity
    announce(key, 'product_hot', { sold_count: entry.real_sales })
  },
)

on('getMallProduct', ({ params, user }) => {
  requireStaffOfLive(user, params.live_id)
  // Lists the pharmacy's whole catalogue, with the shelf entry passed along where the product has
  // one, so staff can also pick products not yet imported.
  const rows = mallProducts()
    .rows.filter(({ name, pharmacy_id }) => sameId(pharmacy_id, params.pharmacy_id) && matches(params.name, name))
    .map((product) => liveProductRecord(product, findShelfEntry(params.live_id, product.id)))
  return paged(rows, params)
})

on('getMallUserProduct', ({ params }) => {
  // Each flag narrows the list only when it is true; a false or absent flag shows online and
  // offline entries alike. The name filter comes last because the name belongs to the product, not
  // to the entry.
  const rows = shelfOf(params.live_id)
    .filter((entry) => entry.is_online || !isTrue(params.is_online))
    .filter((entry) => entry.on_screen || !isTrue(params.on_screen))
    .map((entry) => liveProductRecord(mallProducts().get(entry.product_id), entry))
    .filter(({ name }) => matches(params.name, name))
  return paged(rows, params)
})

on('postMallProductLiveShelf', ({ params, user }) => {
  requireStaffOfLive(user, params.live_id)
  const { id } = mallProducts().get(params.product_id)
  const entry = findShelfEntry(params.live_id, id)
  // A product on screen must be taken off it first, whatever the action.
  if (entry?.on_screen) refuse('该商品正在上屏')

  // An imported product starts offline. Importing it again keeps the existing entry, with its
  // sales and state.
  if (params.action === 'off') takeOffShelf(params)
  else if (!entry) shelfOf(params.live_id).push(shelfEntry(id, { is_online: false }))
  announce(params, params.action === 'on' ? 'quote_add' : 'quote_remove')
})

on('patchMallProductLiveOnline', ({ params, user }) => {
  requireStaffOfLive(user, params.live_id)
  const entry = entryOf(params)
  // Together with the online test in setProductOnScreen, this keeps a product from being on screen
  // while offline.
  if (entry.on_screen) refuse('该商品正在上屏')
  entry.is_online = isTrue(params.is_online)
  announce(params, entry.is_online ? 'product_online' : 'product_offline')
})

on('patchMallProductLiveScreen', ({ params, user }) => {
  requireStaffOfLive(user, params.live_id)
  setProductOnScreen({ ...params, on_screen: isTrue(params.on_screen) })
})

on('postMallProductLiveTop', ({ params, user }) => {
  requireStaffOfLive(user, params.live_id)
  // Shelf order is display order. Moving C to the top of A, B, C removes it first and then gives
  // C, A, B, so it never appears twice.
  shelfOf(params.live_id).unshift(...takeOffShelf(params))
  announce(params, 'quote_set_top')
})
