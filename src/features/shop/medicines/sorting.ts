/*
 * Describes the sort bar of a product list and what its choices mean to the server. The entries
 * are first filtered by mode, a tap then turns an entry and the current value into the next value,
 * and that value is looked up in the table of request parameters.
 */
import type { SortParams } from '@/api/types/medicine'

export type SortValue = 'compre' | 'price_asc' | 'price_desc' | 'sales_asc' | 'sales_desc' | 'info' | 'card'

export const SortMode = { medicines: 1, pharmacy: 2 } as const

export interface SortEntry {
  label: string
  /** A tap sorts by `first`; if there is a `second`, further taps toggle between the two. */
  values: [first: SortValue, second?: SortValue]
  pharmacyOnly?: boolean
}

const ENTRIES: SortEntry[] = [
  { label: '综合排序', values: ['compre'] },
  { label: '销量排序', values: ['sales_asc', 'sales_desc'], pharmacyOnly: true },
  { label: '价格排序', values: ['price_asc', 'price_desc'] },
  { label: '简介', values: ['info'], pharmacyOnly: true },
  { label: '证件', values: ['card'], pharmacyOnly: true },
]

export const sortEntries = (mode: number) =>
  ENTRIES.filter((entry) => !entry.pharmacyOnly || mode === SortMode.pharmacy)

/**
 * An entry with one value falls back to it, so tapping it again changes nothing. For the price
 * entry, compre leads to price_asc, then price_desc, then price_asc again.
 */
export const nextSort = ({ values: [first, second = first] }: SortEntry, current: SortValue) =>
  current === first ? second : first

/**
 * The values info and card have no parameters here, so a lookup can give undefined.
 */
export const SORT_PARAMS: Partial<Record<SortValue, SortParams>> = {
  compre: { sort_by: '', order_by: '' },
  sales_asc: { sort_by: 'sales', order_by: 'asc' },
  sales_desc: { sort_by: 'sales', order_by: 'desc' },
  price_asc: { sort_by: 'price', order_by: 'asc' },
  price_desc: { sort_by: 'price', order_by: 'desc' },
}
