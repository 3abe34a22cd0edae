import type { Id } from '@/api/types/common'
import type { ProductRow } from '@/api/types/medicine'
import { asNumber, asText } from '@/utils/loose'
import type { Query } from '@/utils/url'
import { MEDICINE_DETAIL_PATH, PACKAGE_DETAIL_PATH } from './routes'

/** The kind of list that a card stands in; it decides the price shown and the page opened. */
export const CardMode = { medicines: 1, packageItem: 4, category: 5 } as const

/** A row of the favourites or the browse history: a medicine or a package. */
export interface SavedRow extends ProductRow {
  medicine_id?: Id
  sourceWeb?: string
  isCombo?: boolean
  medicine_set?: { quote_id?: Id }
  medicine_set_id?: Id
}

export interface CardPrice {
  sign: string
  amount: string
}

interface Target {
  path: string
  query: Query
}

export const cardTitle = (name = '', tradeName = '') => (tradeName ? `${name} （${tradeName}）` : name)

export function cardFace({ medicine, ...row }: ProductRow, mode: number) {
  return {
    image: (mode === CardMode.medicines && medicine?.image) || row.image,
    title: cardTitle(row.medicine_name || medicine?.medicine_name || '', row.product_name || medicine?.product_name),
    lines: [row.spec || medicine?.spec, row.reg_code1 || medicine?.reg_code1].filter(Boolean),
  }
}

export const aboveZero = (yuan: unknown) => (asNumber(yuan) > 0 ? { sign: '￥', amount: asText(yuan) } : undefined)

/** The amount as the server gives it, or nothing when there is no quote. */
export function cardPrice(row: ProductRow, mode: number): CardPrice | undefined {
  if (mode === CardMode.packageItem) return asText(row.price) ? { sign: '¥ ', amount: asText(row.price) } : undefined
  if (mode === CardMode.category && row.has_quote) return { sign: '￥', amount: asText(row.quote?.price || '0.00') }
  return aboveZero((mode === CardMode.medicines && row.price) || row.min_price)
}

export const isStartingPrice = (row: ProductRow) => asNumber(row.min_price) > 0

export function cardTarget({ id, medicine, pharmacy_id }: ProductRow, mode: number): Target {
  const isQuote = medicine && mode !== CardMode.packageItem
  return { path: MEDICINE_DETAIL_PATH, query: isQuote ? { id: medicine.id, pharmacy_id } : { id } }
}

export function savedTarget(row: SavedRow): Target {
  const { medicine_set, medicine_set_id } = row
  if (row.isCombo) return { path: PACKAGE_DETAIL_PATH, query: { id: medicine_set?.quote_id, medicine_set_id } }
  return { path: MEDICINE_DETAIL_PATH, query: { id: row.sourceWeb === 'history' ? row.medicine_id : row.id } }
}
