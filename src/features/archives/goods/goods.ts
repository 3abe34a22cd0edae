import type { Id } from '@/api/types/common'
import type { MedicineSummary } from '@/api/types/medicine'
import type { PackageRecord } from '@/api/types/packages'
import type { ArchiveQuote } from '@/api/types/share'
import type { CartItem } from '@/store/orderTargets'
import { asList, asNumber, isTrue } from '@/utils/loose'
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

export const hasRx = ({ medicines }: Partial<PackageRecord>) => asList(medicines).some(({ is_rx }) => isTrue(is_rx))

/** One row a product, in the order of first appearance. */
export function groupCartItems(items: readonly CartItem[]): CartRow[] {
  const rows = new Map<Id, CartRow>()
  for (const item of items) {
    const row = rows.get(item.id) ?? { ...item, cartNum: 0 }
    rows.set(item.id, { ...row, cartNum: row.cartNum + (item.cartNum ?? 1) })
  }
  return [...rows.values()]
}

/** The units in a cart, by product. */
export const cartUnits = (items: readonly CartItem[]) =>
  new Map(groupCartItems(items).map(({ id, cartNum }) => [id, cartNum]))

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
