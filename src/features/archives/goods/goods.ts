import type { Id } from '@/api/types/common'
import type { MedicineSummary } from '@/api/types/medicine'
import type { PackageRecord } from '@/api/types/packages'
import type { ArchiveQuote } from '@/api/types/share'
import type { CartItem } from '@/store/orderTargets'
import { asList, asNumber } from '@/utils/loose'
import { formatYuanAmount, preciseCalc, type Yuan } from '@/utils/money'

/** One product of the cart, with all its units. */
export type CartRow = CartItem & { cartNum: number }

/** A medicine of a package or of the cart, as a summary shows it. */
export interface GoodsLine {
  id: Id
  medicine: Partial<MedicineSummary>
  num?: number
  price?: Yuan
}

export const hasRx = ({ medicines }: Partial<PackageRecord>) => asList(medicines).some(({ is_rx }) => is_rx)

/** One row a product, in the order of first appearance. */
export function groupCartItems(items: readonly CartItem[]): CartRow[] {
  const rows = new Map<Id, CartRow>()
  for (const item of items) {
    rows.set(item.id, { ...item, cartNum: (rows.get(item.id)?.cartNum ?? 0) + (item.cartNum ?? 1) })
  }
  return [...rows.values()]
}

export const packageLines = ({ medicines }: Partial<PackageRecord>): GoodsLine[] =>
  asList(medicines).map((medicine) => ({ id: medicine.id, medicine, num: medicine.num, price: medicine.price }))

export const cartLines = (rows: readonly CartRow[]): GoodsLine[] =>
  rows.map(({ id, medicine, cartNum, price }) => ({ id, medicine: medicine ?? {}, num: cartNum, price }))

export const cartQuotes = (rows: readonly CartRow[]): ArchiveQuote[] =>
  rows.map(({ id, cartNum }) => ({ quote_id: id, num: cartNum }))

/** Rounded to the fen. */
export function cartTotal(rows: readonly CartRow[]): Yuan {
  const amounts = rows.map(({ price, cartNum }) => preciseCalc(asNumber(price), cartNum, '*'))
  return Number(formatYuanAmount(amounts.reduce((sum, amount) => preciseCalc(sum, amount, '+'), 0)))
}
