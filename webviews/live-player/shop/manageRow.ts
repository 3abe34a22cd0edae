/*
 * Turns a server product into the row that the panel lists, and decides from the row's flags which
 * buttons it offers. The button functions only name an action; carrying it out, and refusing it,
 * happens elsewhere.
 */
import type { Id } from '@/api/types/common'
import type { LiveProductRecord } from '@/api/types/liveProduct'
import { firstText } from '@/utils/loose'
import { centsToYuan, type Yuan } from '@/utils/money'
import { pickCivilianCoverUrl } from './product'

/** "package" lists what the pharmacy has on sale, "live" what has been imported into this live. */
export type ManageListPanelMode = 'package' | 'live'

export type LiveRowAction = 'online' | 'offline' | 'screen-on' | 'screen-off' | 'pin'
export type ManageListAction = LiveRowAction | 'shelf' | 'cover' | 'grab'

export interface ManageListRow {
  id: Id
  /**
   * Identifies the row across reloads, which replace the row objects.
   */
  rowKey: string
  name: string
  image: string
  category_name: string
  stock: string
  price: Yuan
  live_price: Yuan
  /** On the live's shelf. */
  is_bind_live: boolean
  up_screen: boolean
  /** Offline: viewers do not see it. */
  hide_price: boolean
}

export interface RowButton {
  text: string
  action: ManageListAction
  look: 'primary' | 'secondary' | 'plain' | 'danger'
  disabled?: boolean
}

/**
 * An explicit `hide_price` wins over `is_online`, and a product with neither counts as online: `{
 * is_online: false, hide_price: false }` is still shown. A missing live price falls back to the
 * sale price, but a live price of 0 is kept.
 */
export const toManageListRow = (product: LiveProductRecord): ManageListRow => ({
  id: product.id,
  rowKey: `civilian-${product.id}`,
  name: firstText(product.name, '民品'),
  image: pickCivilianCoverUrl(product),
  category_name: firstText(product.category_name),
  stock: firstText(product.stock, '-'),
  price: centsToYuan(product.sale_price),
  live_price: centsToYuan(product.live_price ?? product.sale_price),
  is_bind_live: product.live_shelved === true,
  up_screen: Boolean(product.up_screen ?? product.on_screen),
  hide_price: Boolean(product.hide_price ?? !(product.is_online ?? true)),
})

/**
 * `onScreen` is passed in because the row's own flag may not tell that its product is on the card.
 */
export function shelfButtons(row: ManageListRow, onScreen: boolean): RowButton[] {
  if (row.is_bind_live) return [{ text: '移除', action: 'shelf', look: 'plain', disabled: onScreen }]
  return [{ text: '导入', action: 'shelf', look: 'secondary' }]
}

/**
 * A hidden row has to go online before it can be pinned or shown, and a row on screen offers no
 * way offline until it is taken down. Only the row's own flag counts here; `runLiveAction` also
 * checks the card's product.
 */
export function liveButtons(row: ManageListRow): RowButton[] {
  if (row.hide_price) return [{ text: '上架', action: 'online', look: 'secondary' }]

  const pin: RowButton = { text: '置顶', action: 'pin', look: 'plain' }
  if (row.up_screen) return [{ text: '下屏', action: 'screen-off', look: 'danger' }, pin]
  return [
    { text: '下架', action: 'offline', look: 'plain' },
    { text: '上屏', action: 'screen-on', look: 'primary' },
    pin,
  ]
}

export const viewerButtons = (row: ManageListRow): RowButton[] =>
  row.hide_price ? [] : [{ text: '去抢购', action: 'grab', look: 'danger' }]
