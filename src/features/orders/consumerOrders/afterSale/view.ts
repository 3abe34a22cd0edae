/*
 * Turns a raw after-sale record into the view that the detail page shows. Codes become labels,
 * missing texts become a dash or another fallback, and amounts become numbers in fen. The two
 * permissions are worked out here from status and delivery, so callers need not know the status
 * codes. The exported view types are inferred from the functions, so a changed field changes them
 * too.
 */
import type { MallAfterSaleRecord, MallAfterSaleType, MallOrderItem } from '@/api/types/mallOrder'
import { formatOrderMinute, toMallOrderItemView } from '../records'
import { labelOf, MALL_AFTER_SALE_LABELS, MALL_ORDER_LABELS } from '../statuses'
import { asList, asNumber, asText } from '@/utils/loose'
import type { Fen } from '@/utils/money'

export const AFTER_SALE_TYPE_LABELS: Record<MallAfterSaleType, string> = {
  refund: '仅退款',
  return_refund: '退货退款',
  exchange: '换货',
}

/**
 * The later key wins, so pending_confirm has this wording here whatever the shared table says.
 */
const ORDER_LABELS = { ...MALL_ORDER_LABELS, pending_confirm: '待确认' }
const NONE = '-'

export type MallAfterSaleView = ReturnType<typeof toMallAfterSaleView>
export type AfterSaleProduct = ReturnType<typeof productOf>

/**
 * Tries the label, then the raw code, then the fallback: an unknown 'frozen' stays 'frozen', while
 * an empty or missing code gives '-'.
 */
const describe = (labels: Record<string, string>, code: string | undefined, fallback = NONE) =>
  labelOf(labels, code) ?? (code || fallback)

/**
 * Mixes two sources: the goods come from the order item, the statuses and payments from the
 * after-sale record. A missing return quantity means the whole item, but an explicit 0 stays 0.
 */
function productOf(item: MallOrderItem, afterSale: MallAfterSaleRecord) {
  const { productName, cover, salePrice } = toMallOrderItemView(item)
  return {
    productId: asText(item.product_id),
    productName,
    cover,
    salePrice,
    subtotal: asNumber(item.total_amount) as Fen,
    quantity: asNumber(item.quantity),
    returnedQuantity: asNumber(item.return_quantity ?? item.quantity),
    currentShipping: describe(ORDER_LABELS, afterSale.order_shipment_status),
    appliedShipping: describe(ORDER_LABELS, afterSale.applied_order_status),
    orderStatus: describe(ORDER_LABELS, afterSale.order_status),
    discount: asNumber(afterSale.discount_amount) as Fen,
    paid: asNumber(afterSale.paid_amount) as Fen,
  }
}

export function toMallAfterSaleView(afterSale: MallAfterSaleRecord) {
  const { status, order_item } = afterSale
  // The record's own delivery method goes before that of the nested order. If neither has one,
  // canShipReturn is false.
  const deliveryBy = afterSale.delivery_by ?? afterSale.order?.delivery_by
  return {
    status,
    title: describe(MALL_AFTER_SALE_LABELS, status, '售后详情'),
    refundAmount: asNumber(afterSale.refund_amount) as Fen,
    refundTarget: afterSale.refund_target || NONE,
    canShipReturn: status === 'return_shipping' && deliveryBy === 'dropshipping',
    canCancel: status === 'pending_review',

    orderCode: asText(afterSale.source_order_no ?? afterSale.order_no),
    orderedAt: formatOrderMinute(afterSale.order_created_at ?? afterSale.order_date_created) || NONE,
    typeText: describe(AFTER_SALE_TYPE_LABELS, afterSale.type),
    afterSaleNo: asText(afterSale.after_sale_no),
    appliedAt: formatOrderMinute(afterSale.date_created) || NONE,
    contact: (afterSale.contact ?? afterSale.order_phone) || NONE,
    reason: afterSale.reason || NONE,
    description: afterSale.description || '无',
    evidence: asList(afterSale.evidence),
    product: order_item ? productOf(order_item, afterSale) : undefined,
  }
}
