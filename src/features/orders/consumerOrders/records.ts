/*
 * Maps order and after-sale records, whose fields may be missing or go by several names, to one
 * shape for display. An after-sale is first recast as an order with `is_after_sale` set, and its
 * single item then reads like any order line. The same flag withholds payment and changes the
 * label of the amount.
 */
import type { MallAfterSaleRecord, MallOrderItem, MallOrderRecord } from '@/api/types/mallOrder'
import { formatDate } from '@/utils/date'
import { asList, asNumber, asText, isRecord } from '@/utils/loose'
import type { Fen } from '@/utils/money'
import { labelOf, MALL_AFTER_SALE_LABELS } from './statuses'

/** What `CivilianOrderItem` shows: an order, or an after-sale in the shape of one. */
export interface MallCardRecord extends MallOrderRecord {
  is_after_sale?: boolean
}

export type MallOrderItemView = ReturnType<typeof toMallOrderItemView>

/**
 * `??` takes the first field present, so a price of 0 stays 0 and hides the later ones. `||` is
 * used where 0 makes no sense: a quantity of 0 becomes 1, and a total of 0 becomes price times
 * quantity, as 450 × 2 = 900.
 */
export function toMallOrderItemView(item: MallOrderItem, index = 0) {
  const product = item.product ?? item.product_info ?? {}
  const salePrice: Fen = asNumber(item.sale_price ?? item.price ?? product.sale_price ?? product.price)
  const quantity = asNumber(item.quantity) || 1
  const totalAmount: Fen = asNumber(item.total_amount) || salePrice * quantity
  return {
    key: item.id ?? item.spec_detail_id ?? String(index),
    orderItemId: item.id ?? item.order_item_id,
    cover: item.product_cover ?? item.cover ?? product.cover ?? product.image ?? '',
    productName: item.product_name ?? product.name ?? product.product_name ?? '民品',
    specText: item.spec_text ?? product.spec_text ?? '',
    code: item.code ?? product.code ?? '',
    salePrice,
    quantity,
    totalAmount,
  }
}

/**
 * Entries that are no records are dropped first, since the mapper reads fields from them. The
 * index, used as key for a line without ids, counts what remains.
 */
export const mallOrderLines = ({ items }: MallOrderRecord) =>
  asList(items)
    .filter((item) => isRecord(item))
    .map(toMallOrderItemView)

/** Local time to the minute; "" for no time, and a text that is no date as it stands. */
export function formatOrderMinute(time: string | null | undefined) {
  const text = asText(time)
  return text.startsWith('0001-01-01') ? '' : formatDate(text, 'YYYY-MM-DD HH:mm') || text
}

/**
 * The label is settled here because `mallCardStatus` prefers `status_str`; by its code alone,
 * 'refunding' would get the order's wording. A missing item becomes an empty one, so the card
 * still has a line.
 */
export const afterSaleAsCard = (afterSale: MallAfterSaleRecord): MallCardRecord => ({
  id: afterSale.id,
  order_code: afterSale.after_sale_no,
  order_status: afterSale.status,
  status_str: labelOf(MALL_AFTER_SALE_LABELS, afterSale.status) ?? afterSale.status ?? '',
  date_created: afterSale.date_created,
  paid_amount: afterSale.refund_amount,
  is_after_sale: true,
  items: [afterSale.order_item ?? {}],
})

/**
 * The pay method must be stated: a record without one is not offered payment here.
 */
export const awaitsOnlinePayment = ({ is_after_sale, order_status, pay_method }: MallCardRecord) =>
  !is_after_sale && order_status === 'pending_payment' && pay_method === 'online_pay'

export function mallAmountLabel({ is_after_sale, pay_method }: MallCardRecord) {
  // Comes first, because the `paid_amount` of an after-sale card holds the refund, whatever the
  // pay method.
  if (is_after_sale) return '退款金额 '
  return pay_method === 'cod' ? '货到付款 ' : '合计 '
}
