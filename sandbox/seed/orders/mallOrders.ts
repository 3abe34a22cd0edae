/*
 * Seeds the mall's orders and after-sale requests and works out the records that are answered for
 * them. Stored rows keep only basic facts; amounts, store details, the pickup picture and the
 * ongoing flag are derived on each call. The two tables refer to each other: an order's record
 * looks through the after-sale rows, and an after-sale's record starts from its order's record.
 * This does not loop, because the order side reads raw rows only.
 */
import type {
  MallAfterSaleRecord,
  MallAfterSaleStatus,
  MallAfterSaleType,
  MallItemReview,
  MallOrderItem,
  MallOrderRecord,
  MallOrderStatus,
} from '@/api/types/mallOrder'
import { defineTable } from '../../core/state'
import { codePicture } from '../../media/posters'
import { addressesOf } from '../account/addresses'
import { MallProductId, mallProducts } from '../shop/mallProducts'
import { numberOf } from './medicineOrders'
import { buyerAt, NO_ACCOUNT } from '../pharmacy/buyers'
import { pharmacies, PharmacyId } from '../pharmacy/pharmacies'
import { daysAgo } from '../time'
import { accounts } from '../account/users'

/** An order as the server keeps it; `mallOrderRecord` adds what follows from these fields. */
export interface MallOrder extends MallOrderRecord {
  id: number
  user_id: number
  pharmacy_id: number
  order_status: MallOrderStatus
  date_created: string
  items: ReturnType<typeof mallOrderItem>[]
  user_coupon_id?: number
  live_id?: string
  reviews?: MallItemReview[]
}

export interface MallAfterSale extends MallAfterSaleRecord {
  id: number
  order_id: number
  status: MallAfterSaleStatus
  type: MallAfterSaleType
  express_company?: string
  express_number?: string
  date_created: string
}

export const MallOrderId = {
  unpaid: 307,
  toShip: 306,
  toPickUp: 305,
  shipped: 304,
  toReview: 303,
  returning: 302,
  completed: 301,
  /** Another customer's pickup. */
  toNotify: 290,
  /** The oldest of those, which its buyer wants refunded. */
  toRefund: 280,
} as const
/**
 * Numbers after-sales apart from orders: `returning` is request 1 here but order 302 above.
 */
export const MallAfterSaleId = { returning: 1, toReview: 2 } as const

/**
 * An after-sale in one of these states no longer counts as ongoing for its order.
 */
const ENDED: MallAfterSaleStatus[] = ['rejected', 'completed', 'canceled', 'closed']

/** A line at the catalogue's price; without a combination, of the product's first. */
export function mallOrderItem(id: number, productId: unknown, quantity: number, specDetailId?: unknown) {
  const product = mallProducts().get(productId)
  // An id that matches no combination is treated like a missing one. A product without
  // combinations leaves `detail` undefined, so its own price and code are used and `spec_text` is
  // empty.
  const detail = product.spec_details.find((row) => row.id === specDetailId) ?? product.spec_details[0]
  const values = product.specs?.flatMap((group) => group.values ?? []) ?? []
  const sale_price = detail?.sale_price ?? product.sale_price
  return {
    id,
    quantity,
    sale_price,
    total_amount: sale_price * quantity,
    product_id: product.id,
    product_name: product.name,
    product_cover: product.cover,
    spec_detail_id: detail?.id,
    code: detail?.code ?? product.code,
    spec_text: values.flatMap((value) => (detail?.value_ids.includes(Number(value.id)) ? value.name : [])).join(' '),
  } satisfies MallOrderItem
}

export function storeAddressOf(pharmacyId: unknown) {
  // The lookbehind splits after 区 without removing it: 甲区乙路 gives 甲区 and 乙路. With no 区 the whole
  // text is the region and the address is undefined.
  const [region, address] = (pharmacies().get(pharmacyId).address ?? '').split(/(?<=区)/)
  return { region, address }
}

/**
 * The picture carries JSON such as {"type":"pickup","code":"4826"}, and exists only while the
 * order waits for pickup.
 */
const pickupPicture = ({ order_status, pickup_code: code }: Omit<MallOrder, 'user_id'>) =>
  order_status === 'pending_pickup' ? codePicture(JSON.stringify({ type: 'pickup', code })) : undefined

export function mallOrderRecord({ user_id: _, ...order }: MallOrder) {
  const amount = order.items.reduce((sum, item) => sum + item.total_amount, 0)
  const store = pharmacies().get(order.pharmacy_id)
  const { region: store_region, address: store_address } = storeAddressOf(store.id)
  // Derived fields come after the spread, so they win over stored ones of the same name. A
  // discount larger than the total leaves 0 to pay, not a negative sum.
  return {
    ...order,
    order_code: `M${numberOf(order.id, order.date_created)}`,
    item_num: order.items.reduce((sum, item) => sum + item.quantity, 0),
    amount,
    paid_amount: Math.max(amount - (order.discount_amount ?? 0), 0),
    pharmacy_name: store.name,
    store_region,
    store_address,
    store_code: `QH00${store.id}`,
    pickup_qrcode_url: pickupPicture(order),
    has_ongoing_after_sale: mallAfterSales().rows.some(
      (row) => row.order_id === order.id && !ENDED.includes(row.status),
    ),
  } satisfies MallOrderRecord
}

export function mallAfterSaleRecord(afterSale: MallAfterSale) {
  const order = mallOrderRecord(mallOrders().get(afterSale.order_id))
  const { order_status, delivery_by, discount_amount, paid_amount } = order
  // The stored request is spread over the order's values, so its own `refund_amount` or
  // `order_item` takes their place if it has one; only the number after it cannot be overridden.
  return {
    order_status,
    delivery_by,
    discount_amount,
    paid_amount,
    order_shipment_status: order_status,
    order_no: order.order_code,
    order_created_at: order.date_created,
    order_phone: order.phone,
    order_item: order.items[0],
    refund_amount: paid_amount,
    refund_target: '原路退回微信支付',
    ...afterSale,
    after_sale_no: `AS${numberOf(afterSale.id, afterSale.date_created)}`,
  } satisfies MallAfterSaleRecord
}

/**
 * The last element replaces the defaults that `customersOrders` fills in, as with `cod` for the
 * order to ship.
 */
const ROWS: [id: number, MallOrderStatus, productId: number, quantity: number, more?: Partial<MallOrder>][] = [
  [MallOrderId.completed, 'completed', MallProductId.honey, 1],
  [MallOrderId.returning, 'completed', MallProductId.oats, 2],
  [MallOrderId.toReview, 'pending_evaluation', MallProductId.tea, 1],
  [MallOrderId.shipped, 'shipped', MallProductId.honey, 2, { discount_amount: 1000 }],
  [
    MallOrderId.toPickUp,
    'pending_pickup',
    MallProductId.footBath,
    3,
    { pickup_code: '4826', pickup_status: 'pending_pickup', notified_pickup: 1 },
  ],
  [MallOrderId.toShip, 'pending_shipment', MallProductId.oats, 1, { pay_method: 'cod' }],
  [MallOrderId.unpaid, 'pending_payment', MallProductId.tea, 2],
]

/**
 * Ids run down from 290, so 11 is what makes the last one 280, the `toRefund` order that an
 * after-sale below needs.
 */
const OTHER_PICKUPS = 11

/** Other customers' pickups, oldest first: the newest waits for its notice, two more for their buyers. */
const otherBuyersPickups = () =>
  Array.from({ length: OTHER_PICKUPS }, (_, at): MallOrder => {
    const id = MallOrderId.toNotify - at
    // Places 0 to 2, orders 290 to 288, are still waiting; the other eight have been verified and
    // completed.
    const isWaiting = at < 3
    return {
      id,
      user_id: NO_ACCOUNT,
      pharmacy_id: PharmacyId.live,
      ...buyerAt(at),
      date_created: daysAgo(0.1 + at * 0.9),
      delivery_by: 'self_pickup',
      pay_method: 'online_pay',
      pickup_code: String(7000 + id),
      items: [mallOrderItem(id * 10, MallProductId.footBath, 1 + (at % 3))],
      notified_pickup: at === 0 ? 0 : 1,
      ...(isWaiting
        ? { order_status: 'pending_pickup', pickup_status: at === 0 ? 'pending_notify' : 'pending_pickup' }
        : { order_status: 'completed', pickup_status: 'verified', verifier_name: accounts.admin.name }),
    }
  }).reverse()

const customersOrders = () =>
  ROWS.map(([id, order_status, productId, quantity, more]): MallOrder => {
    const user_id = accounts.customer.id
    // The first address is copied into the order; a customer without one gets orders with these
    // fields undefined.
    const { name, phone, region, address } = addressesOf(user_id)[0] ?? {}
    const { delivery_by, pharmacy_id } = mallProducts().get(productId)
    const parcel = { id, express_company: '中通快递', express_number: `7862031${id}94` }
    // Ids carry meaning here. Age is (307 - id) * 1.3 + 0.05 days, so 307 is 72 minutes old and
    // 301 nearly eight days, and only orders up to 304 have a parcel.
    return {
      id,
      user_id,
      order_status,
      delivery_by,
      name,
      phone,
      pharmacy_id: Number(pharmacy_id),
      region,
      address,
      pay_method: 'online_pay',
      date_created: daysAgo((MallOrderId.unpaid - id) * 1.3 + 0.05),
      items: [mallOrderItem(id * 10, productId, quantity)],
      shipments: id <= MallOrderId.shipped ? [parcel] : [],
      ...more,
    }
  })

/**
 * Since the first list is reversed, ids rise through the whole table, from 280 to 290 and then
 * from 301 to 307.
 */
export const mallOrders = defineTable(() => [...otherBuyersPickups(), ...customersOrders()])

export const mallAfterSales = defineTable((): MallAfterSale[] => [
  {
    id: MallAfterSaleId.returning,
    order_id: MallOrderId.returning,
    date_created: daysAgo(1),
    status: 'return_shipping',
    type: 'return_refund',
    applied_order_status: 'completed',
    reason: '包装破损',
    description: '收到时外袋已经破了，有一袋洒了出来。',
  },
  {
    id: MallAfterSaleId.toReview,
    order_id: MallOrderId.toRefund,
    date_created: daysAgo(0.5),
    status: 'pending_review',
    type: 'refund',
    applied_order_status: 'completed',
    reason: '包装破损',
    description: '取回家才发现药包受潮了。',
  },
])
