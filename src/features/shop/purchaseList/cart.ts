/*
 * Reads the selection of the purchase list and decides what settling a group leads to. The groups
 * are flattened to rows, the selected rows are checked against their minimum quantities, and the
 * outcome is a refusal with its reason, a consultation for a prescription, or a payment. Nothing
 * here changes the rows or calls the server.
 */
import type { CartGroup, CartRow } from '@/api/types/cart'
import type { InquiryMedicine } from '@/api/types/doctor'
import type { QuoteLine } from '@/api/types/order'
import { asList } from '@/utils/loose'

export interface CartInquiry {
  cart_ids: string
  list: InquiryMedicine[]
}

export type Settlement =
  | { step: 'refuse'; reason: string }
  | { step: 'prescribe'; inquiry: CartInquiry }
  | { step: 'pay'; query: { cartList: QuoteLine[]; cart_ids: string } }

export const rowsOf = (...groups: CartGroup[]) => groups.flatMap((group) => asList(group.carts))

export const selectedRows = (...groups: CartGroup[]) => rowsOf(...groups).filter((row) => row.is_selected)

/**
 * Only an explicit false counts as unticked, and a group without rows counts as fully ticked.
 */
export const isAllCheck = (group: CartGroup) => rowsOf(group).every((row) => row.is_selected !== false)

export const needsPrescription = (group: CartGroup) => selectedRows(group).some((row) => row.medicine?.is_rx)

/**
 * The space belongs to the name and the category follows without one: name A, trade name B and
 * category C give "A (B)C". Missing parts join as empty text.
 */
export function cartRowTitle({ medicine, quotes }: CartRow) {
  const tradeName = quotes?.medicine?.product_name
  return [medicine?.medicine_name, ' ', tradeName && `(${tradeName})`, medicine?.category].join('').trim()
}

/** What the group's button leads to. */
export function settlementOf(group: CartGroup): Settlement {
  const rows = selectedRows(group)
  // Of several lines below their minimum the last one is named, and a missing minimum counts as 0.
  // With nothing selected this finds no line, and the next check refuses instead.
  const short = rows.filter((row) => row.num < (row.quotes?.min_buy_num ?? 0)).pop()?.quotes
  if (short) return { step: 'refuse', reason: `${short.medicine?.medicine_name ?? ''}最小购买量：${short.min_buy_num}` }
  if (!rows.length) return { step: 'refuse', reason: '请先选中结算商品' }

  const cart_ids = rows.map((row) => row.id).join(',')
  const lines = rows.map((row) => ({ num: Number(row.num), quote_id: Number(row.quote_id) }))
  if (!needsPrescription(group)) return { step: 'pay', query: { cartList: lines, cart_ids } }
  // One prescription medicine sends the whole selection to the doctor, so every line is marked
  // is_rx, including those that need no prescription themselves.
  const list = lines.map((line) => ({ ...line, is_rx: true, is_gongyu: true }))
  return { step: 'prescribe', inquiry: { cart_ids, list } }
}
