import type { Id } from '@/api/types/common'
import type { MedicineSummary } from '@/api/types/medicine'
import type { MedicineOrderRecord, OrderLine } from '@/api/types/order'
import { asList, asNumber } from '@/utils/loose'
import type { Yuan } from '@/utils/money'

/** A product that can be returned. */
export interface AfterSaleGoodsEntry extends Partial<MedicineSummary> {
  price?: Yuan
  /** The quantity bought. */
  num: number
  /** The quantity to return. */
  editNum: number
  selectState: boolean
  /** The id of the order line. */
  quoteId?: Id
}

/** The products of an order: its lines, or the contents of its package. */
export function goodsEntries(items: OrderLine[] | null | undefined): AfterSaleGoodsEntry[] {
  const [first] = asList(items)
  return asList(first?.is_set ? first.set_items : items).map(({ id, medicine, price, num }) => ({
    ...medicine,
    price,
    num: asNumber(num),
    editNum: asNumber(num),
    selectState: false,
    quoteId: id,
  }))
}

export function packageOf({ items }: MedicineOrderRecord) {
  const [first] = asList(items)
  if (!first?.is_set) return undefined
  return {
    combo_title: first.medicine_set?.title ?? '',
    combo_img: first.medicine_set?.images?.[0],
    medicineList: goodsEntries(items),
  }
}

export const goodsTitle = ({ medicine_name = '', product_name }: AfterSaleGoodsEntry) =>
  product_name ? `${medicine_name}（${product_name}）` : medicine_name

export const withQuantity = (entries: AfterSaleGoodsEntry[]) => entries.filter((entry) => entry.editNum > 0)

/** Yuan with at most two decimals and no leading zero. It has no upper limit: offline refunds may exceed the online part. */
export const isRefundAmount = (text: string) => /^([1-9]\d*(\.\d{0,2})?|0?\.\d{1,2})$/.test(text)
