/*
 * Seeds the sandbox's medicine orders and after-sale cases, and turns their rows into the records
 * that the app reads. `customersOrders` prices its rows through `priceOrder`; `medicineOrders`
 * puts them after the other buyers' orders and adds a parcel to whatever has been shipped. The two
 * tables lean on each other: the after-sale builder reads orders for refund amounts, while
 * `medicineOrderRecord` reads after-sale rows. The builder of `medicineOrders` must therefore stay
 * clear of `medicineOrderRecord`, or each table would wait for the other.
 */
import dayjs from 'dayjs'
import type { AfterSaleApplication, ReturnShipment } from '@/api/types/afterSale'
import type { ExpressTrace, MedicineOrderRecord, MedicinePayMethod, QuoteLine } from '@/api/types/order'
import {
  DeliveryStatus as Delivery,
  isAnyOf,
  OrderStatus as Order,
  PayStatus as Pay,
} from '@/features/orders/medicineOrders/codes'
import { defineTable } from '../../core/state'
import { addressesOf } from '../account/addresses'
import { DoctorId, doctors } from '../health/doctors'
import { MedicineId } from '../shop/medicines'
import { priceOrder } from './orderPricing'
import { PackageId } from '../shop/packages'
import { pharmacies, PharmacyId } from '../pharmacy/pharmacies'
import { otherBuyersOrders, StoreOrderId } from '../pharmacy/storeOrders'
import { quoteIdOf, quotingPharmacy } from '../shop/quotes'
import { RecipeId, recipeImage, recipes } from '../health/recipes'
import { daysAgo } from '../time'
import { accounts, users } from '../account/users'

/** An order as the server keeps it; `medicineOrderRecord` adds what follows from these fields. */
export interface MedicineOrder extends MedicineOrderRecord {
  id: number
  user_id: number
  pharmacy_id: number
  order_time: string
  order_status: number
  pay_status: number
  delivery_status: number
  /** The trainee for whom staff have placed it. */
  student_id?: number
  traces?: ExpressTrace[]
  cancel_reason?: string
  /** Gone from the customer's list; the pharmacy keeps it. */
  isDeleted?: boolean
  review?: { rating: number; comment: string }
}

/**
 * An order can have several of these; `medicineOrderRecord` goes by the last one in the table, so
 * new rows belong at the end.
 */
export interface MedicineAfterSale {
  id: number
  order_id: number
  status: keyof typeof AFTER_SALE_TEXTS
  reason: string
  refund_amount: number
  date_created: string
  /** What the customer sent; the seeded rows have none. */
  application?: AfterSaleApplication
  shipment?: ReturnShipment
}

/**
 * Higher ids are newer. `customersOrders` dates an order by its distance from `unpaid`, so an id
 * above 112 would land in the future.
 */
export const OrderId = {
  unpaid: 112,
  toConfirm: 111,
  cashToConfirm: 110,
  needsPrescription: 109,
  designatedDoctor: 108,
  toShip: 107,
  shipped: 106,
  received: 105,
  returning: 104,
  completed: 103,
  refunded: 102,
  cancelled: 101,
} as const

/**
 * A shipped order still has the code `accepted`, whose text here speaks of waiting for shipment;
 * `medicineOrderRecord` overrides it through `isUnderWay`.
 */
const STATUS_TEXTS: Record<number, string> = {
  [Order.placed]: '待付款',
  [Order.awaitingPharmacy]: '待商家确认',
  [Order.accepted]: '待发货',
  [Order.cancelled]: '已取消',
  [Order.cancelledByPharmacy]: '已关闭',
  [Order.refunded]: '已退款',
  [Order.awaitingReview]: '待评价',
  [Order.completed]: '已完成',
  [Order.awaitingPrescription]: '待开方',
  [Order.awaitingCustomer]: '待确认',
  [Order.underAudit]: '审核中',
}
/**
 * Indexed by delivery code, so the order of the texts is that of the codes.
 */
const DELIVERY_TEXTS = ['', '未发货', '备货中', '已发货', '已签收']
const AFTER_SALE_TEXTS = {
  pending: '待审核',
  approved: '待退货',
  returned: '待退款',
  refunded: '已退款',
  rejected: '已拒绝',
}

/**
 * The date comes first and the id is padded to six digits: order 112 placed on 2024-05-03 becomes
 * 20240503000112. Longer ids are not cut, they only lengthen the number.
 */
export const numberOf = (id: number, time: string) => `${dayjs(time).format('YYYYMMDD')}${String(id).padStart(6, '0')}`

/**
 * Compares delivery codes by size, which works only while the codes rise along the way from
 * waiting to received.
 */
export const awaitsShipping = ({ order_status, delivery_status }: MedicineOrder) =>
  order_status === Order.accepted && delivery_status < Delivery.shipped

export const isUnderWay = (order: MedicineOrder) =>
  order.order_status === Order.accepted && order.delivery_status === Delivery.shipped

/**
 * Derived values are worked out at each call and not stored, so a change to the order, its
 * pharmacy, recipe or after-sale case shows in the next record. The plain fields are spread first,
 * so a derived value wins over a stored one of the same name.
 */
export function medicineOrderRecord(order: MedicineOrder) {
  // `user_id` and `traces` stay out of the record. The user id is needed only to look up the phone
  // for `account`; a buyer without an account falls back to the phone in the address.
  const { user_id, traces: _, ...fields } = order
  const pharmacy = pharmacies().get(order.pharmacy_id)
  // The last matching row counts, so a new application after a rejected one takes over from it.
  const afterSale = medicineAfterSales()
    .rows.filter((row) => row.order_id === order.id)
    .pop()
  // Refunded and rejected cases are closed. While a case is open its id goes out as
  // `after_sales_order_id` and `can_after_sale` is false, which keeps a second application from
  // being offered; once it is closed the id is 0 and the order status alone decides.
  const isOpen = afterSale && afterSale.status !== 'refunded' && afterSale.status !== 'rejected'
  const recipe = recipes().find(order.recipe_id)
  return {
    ...fields,
    order_id: order.id,
    order_code: numberOf(order.id, order.order_time),
    date_created: order.order_time,
    account: users().find(user_id)?.phone ?? order.address?.phone,
    status: isUnderWay(order) ? '待收货' : STATUS_TEXTS[order.order_status],
    delivery_status_str: DELIVERY_TEXTS[order.delivery_status],
    pharmacy_name: pharmacy.name,
    pharmacy_phone: pharmacy.phone,
    pharmacy_announcement: quotingPharmacy(order.pharmacy_id).setting?.[0]?.announcement,
    recipe_status: recipe?.status ?? '',
    family_member_id: recipe?.family_member_id,
    recipe_image: recipeImage(recipe),
    doctor_seat_no: doctors().find(order.doctor_id)?.seat_no,
    after_sales_order_id: isOpen ? afterSale.id : 0,
    can_after_sale: !isOpen && isAnyOf(order.order_status, Order.accepted, Order.awaitingReview, Order.completed),
    return_address: { region: '', address: pharmacy.address, phone: pharmacy.phone },
    can_emit_express: afterSale?.status === 'approved',
  } satisfies MedicineOrderRecord
}

/**
 * Goes through `medicineOrderRecord` to take over the goods and the order's number as
 * `source_order_code`. The case's own number is built from its own id and date behind `SH`, so
 * case 2 ends in 000002, whatever order it belongs to.
 */
export function medicineAfterSaleRecord({ id, order_id, status, refund_amount, date_created }: MedicineAfterSale) {
  const { order_code, pharmacy_name, items, item_num, set_num } = medicineOrderRecord(medicineOrders().get(order_id))
  return {
    id,
    order_id,
    pharmacy_name,
    items,
    item_num,
    set_num,
    date_created,
    order_code: `SH${numberOf(id, date_created)}`,
    source_order_code: order_code,
    status_str: AFTER_SALE_TEXTS[status],
    amount: refund_amount,
  } satisfies MedicineOrderRecord
}

/**
 * In the order of travel. `parcel` drops the last stop for a parcel not yet received, so the
 * signing has to stay last.
 */
export const PARCEL_ROUTE = [
  ['WAIT_ACCEPT', '商家已发货，等待快递员揽收'],
  ['ACCEPT', '杭州西湖文三路营业点已揽收'],
  ['TRANSPORT', '快件已到达杭州萧山转运中心'],
  ['DELIVERING', '快递员王师傅正在派件，请保持电话畅通'],
  ['SIGN', '快件已由本人签收，感谢使用顺丰速运'],
] as const

/**
 * Meant for orders at `shipped` or beyond; `medicineOrders` checks that before calling. The
 * express number contains the order id, so two orders never share one.
 */
function parcel({ id, order_time, delivery_status }: MedicineOrder) {
  const stops = delivery_status === Delivery.received ? PARCEL_ROUTE : PARCEL_ROUTE.slice(0, -1)
  // Stops lie seven hours apart, starting three hours after the order: 3, 10, 17, 24 and, once
  // received, 31 hours. The seeded orders with a parcel are all more than three days old, so their
  // stops are in the past.
  const traces = stops.map(([logistics_status, desc], index) => ({
    logistics_status,
    desc,
    time: dayjs(order_time)
      .add(3 + index * 7, 'hour')
      .toISOString(),
  }))
  return { express_company: '顺丰速运', express_number: `SF1402886${id}573`, traces }
}

/**
 * Without a pharmacy, `quoteIdOf` chooses by its own default. `buySet` below takes a package id as
 * it is, since `priceOrder` accepts both kinds in `quote_id`.
 */
const buy = (medicineId: number, num = 1, pharmacyId?: number) => ({ quote_id: quoteIdOf(medicineId, pharmacyId), num })
const buySet = (quote_id: number) => ({ quote_id, num: 1 })

type Row = [
  id: number,
  QuoteLine[],
  MedicinePayMethod,
  order: number,
  pay: number,
  delivery: number,
  more?: Partial<MedicineOrder>,
]

// prettier-ignore
const ROWS: Row[] = [
  [OrderId.cancelled, [buy(9, 1, PharmacyId.order)], 'online', Order.cancelled, Pay.unpaid, Delivery.waiting],
  [OrderId.refunded, [buy(16)], 'online', Order.refunded, Pay.refunded, Delivery.waiting],
  [OrderId.completed, [buy(MedicineId.pressure, 3)], 'online', Order.completed, Pay.paid, Delivery.received, { recipe_id: RecipeId.approved }],
  [OrderId.returning, [buy(41)], 'online', Order.completed, Pay.paid, Delivery.received],
  [OrderId.received, [buy(MedicineId.calcium, 2), buy(13, 3)], 'online', Order.awaitingReview, Pay.paid, Delivery.received],
  [OrderId.shipped, [buySet(PackageId.cold)], 'online', Order.accepted, Pay.paid, Delivery.shipped, { remark: '请放在小区门卫处' }],
  [OrderId.toShip, [buy(40), buy(35)], 'deposit', Order.accepted, Pay.depositPaid, Delivery.packing],
  [OrderId.designatedDoctor, [buySet(PackageId.pressure)], 'intention_deposit', Order.awaitingPrescription, Pay.depositPaid, Delivery.waiting, { recipe_id: RecipeId.package, doctor_id: DoctorId.online }],
  [OrderId.needsPrescription, [buy(MedicineId.pressure, 2)], 'online', Order.awaitingPrescription, Pay.unpaid, Delivery.waiting, { recipe_id: RecipeId.pending }],
  [OrderId.cashToConfirm, [buy(37, 2, PharmacyId.order)], 'cod', Order.awaitingCustomer, Pay.unpaid, Delivery.waiting],
  [OrderId.toConfirm, [buy(14, 3)], 'online', Order.awaitingCustomer, Pay.unpaid, Delivery.waiting],
  [OrderId.unpaid, [buy(MedicineId.cold, 2), buy(35)], 'online', Order.placed, Pay.unpaid, Delivery.waiting],
]

/**
 * What comes later in the object wins: `more` may replace priced fields, but not the time or
 * address. Order 112 is 0.1 days old and order 101 is 11 * 0.7 + 0.1 = 7.8 days old. The address
 * is copied, so that editing the address book's entry leaves the order's own fields alone.
 */
const customersOrders = () =>
  ROWS.map(([id, lines, payMethod, order_status, pay_status, delivery_status, more]): MedicineOrder => {
    const user_id = accounts.customer.id
    return {
      ...priceOrder(lines, payMethod),
      id,
      user_id,
      order_status,
      pay_status,
      delivery_status,
      ...more,
      order_time: daysAgo((OrderId.unpaid - id) * 0.7 + 0.1),
      address: { ...addressesOf(user_id)[0] },
    }
  })

/**
 * Ids rise through the table: the other buyers' 62 to 80, then the customer's 101 to 112. Orders
 * not yet shipped pass through unchanged and have no express fields.
 */
export const medicineOrders = defineTable(() =>
  [...otherBuyersOrders(), ...customersOrders()].map((order): MedicineOrder =>
    order.delivery_status < Delivery.shipped ? order : { ...order, ...parcel(order) },
  ),
)

/**
 * Refunds the order's `total_price`, which leaves out the freight. The order has to be in
 * `medicineOrders` already.
 */
const otherBuyersAfterSale = (
  id: number,
  order_id: number,
  status: MedicineAfterSale['status'],
): MedicineAfterSale => ({
  id,
  order_id,
  status,
  reason: '买错了或买多了',
  date_created: daysAgo(0.5),
  refund_amount: Number(medicineOrders().get(order_id).total_price),
})

/**
 * Each case is younger than its order: order 102 is 7.1 days old and its case 6.8. As
 * `otherBuyersAfterSale` reads the orders, this builder depends on theirs.
 */
export const medicineAfterSales = defineTable((): MedicineAfterSale[] => [
  {
    id: 1,
    order_id: OrderId.refunded,
    status: 'refunded',
    reason: '不想要了',
    refund_amount: 42,
    date_created: daysAgo(6.8),
  },
  {
    id: 2,
    order_id: OrderId.returning,
    status: 'approved',
    reason: '商品与描述不符',
    refund_amount: 75,
    date_created: daysAgo(2),
  },
  otherBuyersAfterSale(3, StoreOrderId.completed, 'returned'),
  otherBuyersAfterSale(4, StoreOrderId.shipped, 'pending'),
])

export const refundReasons = ['不想要了', '买错了或买多了', '商品与描述不符', '包装破损', '临近有效期', '其他'].map(
  (reason, index) => ({ id: index + 1, reason }),
)
