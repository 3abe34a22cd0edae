/*
 * Holds the wording of order and after-sale statuses and the reading of them. The two exported
 * tables are typed by their status unions, so a status added there without a label fails to
 * compile. Cards look in a merged table, where a code known to both gets one wording.
 */
import type { MallAfterSaleStatus, MallOrderRecord, MallOrderStatus } from '@/api/types/mallOrder'
import { asText } from '@/utils/loose'

export const MALL_ORDER_LABELS: Record<MallOrderStatus, string> = {
  pending_payment: '待付款',
  pending_confirm: '待商家确认',
  pending_review: '待审核',
  pending_shipment: '待发货',
  partial_shipped: '部分发货',
  shipped: '已发货',
  pending_pickup: '待自提',
  pending_delivery: '待收货',
  pending_verification: '待核销',
  pending_evaluation: '待评价',
  completed: '已完成',
  closed: '已关闭',
  refunding: '退款中',
}

export const MALL_AFTER_SALE_LABELS: Record<MallAfterSaleStatus, string> = {
  pending_review: '待审核',
  approved: '已通过',
  rejected: '已拒绝',
  return_shipping: '待退货',
  return_received: '待收货',
  refunding: '待退款',
  exchange_shipping: '待换货发货',
  completed: '已完成',
  canceled: '已取消',
  closed: '已关闭',
}

/** A card may get an order's or an after-sale's status, or one of three older spellings. The order's label wins. */
const CARD_LABELS = {
  ...MALL_AFTER_SALE_LABELS,
  ...MALL_ORDER_LABELS,
  partially_shipped: '部分发货',
  received: '已收货',
  cancelled: '已取消',
}

/**
 * Searches the table's own entries, since indexing with a code like 'constructor' would find an
 * inherited property. An unknown or missing code gives undefined, which leaves the fallback to the
 * caller.
 */
export const labelOf = (labels: Record<string, string>, code: string | undefined) =>
  Object.entries(labels).find(([key]) => key === code)?.[1]

/**
 * A missing status proves no payment. Any other status but these two counts as paid, 'refunding'
 * included.
 */
export const isPaidOrder = ({ order_status }: MallOrderRecord) =>
  Boolean(order_status) && order_status !== 'pending_payment' && order_status !== 'closed'

/**
 * A ready `status_str` wins. Only the lookup uses the normalised code, so an unknown one is shown
 * as it came.
 */
export function mallCardStatus({ status_str, order_status }: MallOrderRecord) {
  const code = asText(order_status)
  return status_str || (labelOf(CARD_LABELS, code.trim().toLowerCase().replace(/\s+/g, '_')) ?? code)
}
