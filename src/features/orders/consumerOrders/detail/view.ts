/*
 * Turns a loose order record into the flat view that the detail page shows, with a fallback for
 * missing fields. The order lines come from `mallOrderLines`, and both the shown items and the
 * amounts are built from them. Nothing is requested or stored, so a fresh view is made for each
 * load.
 */
import type { MallOrderRecord } from '@/api/types/mallOrder'
import { formatOrderMinute, mallOrderLines } from '../records'
import { labelOf, MALL_ORDER_LABELS } from '../statuses'
import { asList, asNumber, asText, firstText, isRecord } from '@/utils/loose'
import type { MallAmounts } from '../amounts'

/**
 * Derived from the mapper, so a field added there is part of the type at once.
 */
export type MallOrderView = ReturnType<typeof toMallOrderView>

function amountsOf(order: MallOrderRecord): MallAmounts {
  // Needed when the order carries no amount of its own: one line of 2 at 450 gives 900.
  const itemSum = mallOrderLines(order).reduce(
    (sum, line) => sum + (line.totalAmount > 0 ? line.totalAmount : line.salePrice * line.quantity),
    0,
  )
  const goodsAmount = asNumber(order.amount) || itemSum
  // `??` keeps a `discount_amount` of 0 and does not go on to the coupon field. A negative
  // discount counts as none.
  const couponDiscount = Math.max(asNumber(order.discount_amount ?? order.coupon_discount), 0)
  // A paid amount other than 0 wins. Otherwise goods of 900 less a discount of 100 give 800, and a
  // discount above the goods amount gives 0, not a negative sum.
  const payableAmount = Math.max(asNumber(order.paid_amount) || goodsAmount - couponDiscount, 0)
  return { goodsAmount, couponDiscount, payableAmount }
}

/**
 * Parcels without a tracking number are dropped before the index is taken, so the substitute ids
 * count only the parcels that remain.
 */
const shipmentsOf = ({ shipments }: MallOrderRecord) =>
  asList(shipments)
    .filter((parcel) => isRecord(parcel) && firstText(parcel.express_number))
    .map((parcel, index) => ({
      id: parcel.id ?? index,
      expressCompany: firstText(parcel.express_company),
      expressNumber: firstText(parcel.express_number),
    }))

export function toMallOrderView(order: MallOrderRecord) {
  const orderStatus = asText(order.order_status)
  // A record without a pay method counts as paid online, which makes `canPay` true while its
  // payment is pending.
  const payMethod = order.pay_method ?? 'online_pay'
  return {
    orderStatus,
    statusText: labelOf(MALL_ORDER_LABELS, orderStatus) ?? (orderStatus || '订单详情'),
    statusRemark: firstText(asList(order.status_logs).slice(-1)[0]?.remark),
    code: asText(order.order_code),
    createdAt: formatOrderMinute(order.date_created ?? order.created_at),
    comment: asText(order.comment),
    hasOngoingAfterSale: Boolean(order.has_ongoing_after_sale),

    items: mallOrderLines(order),
    productId: asText(asList(order.items)[0]?.product_id),
    ...amountsOf(order),
    payMethod,
    canPay: orderStatus === 'pending_payment' && payMethod === 'online_pay',

    deliveryBy: order.delivery_by ?? 'dropshipping',
    name: asText(order.name),
    phone: asText(order.phone),
    region: asText(order.region),
    address: asText(isRecord(order.address) ? order.address.address : order.address),
    shipments: shipmentsOf(order),

    pharmacyName: asText(order.pharmacy_name ?? order.store_name),
    storeRegion: asText(order.store_region),
    storeAddress: asText(order.store_address),
    pickupCode: asText(order.pickup_code),
    pickupQrcodeUrl: asText(order.pickup_qrcode_url),
  }
}
