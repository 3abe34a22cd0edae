/*
 * Carries the after-sale of a medicine order from pending over approved or rejected to returned
 * and refunded. The customer's requests create the row and later add the return shipment, while
 * the two controls play the pharmacy's part, the review and the refund. Each step accepts just the
 * status that the step before it has left, so they can't be run out of order. The order itself
 * stays as it is until the refund, which writes its pay status.
 */
import type { Id } from '@/api/types/common'
import type { OrderLine } from '@/api/types/order'
import { DeliveryStatus, OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { asList, asNumber, sameId } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { expressCompanies } from '../../seed/orders/expressCompanies'
import {
  medicineAfterSales,
  medicineOrderRecord,
  medicineOrders,
  type MedicineAfterSale,
  type MedicineOrder,
} from '../../seed/orders/medicineOrders'
import { now } from '../../seed/time'
import { aMedicineOrder } from './medicineOrderControls'
import { ownOrder, visibleOrder } from './medicineOrders'

/** The order's lines, a package's contents counted over all packages bought. */
const returnableItems = (order: MedicineOrder): OrderLine[] =>
  asList(order.items).map((line) => ({
    ...line,
    set_items: line.set_items?.map((content) => ({ ...content, num: asNumber(content.num) * asNumber(line.num) })),
  }))

/**
 * The status is part of the search because an order may have several rows, so a rejected one does
 * not hide a newer pending one.
 */
const afterSaleOf = (orderId: Id, status: MedicineAfterSale['status']) =>
  medicineAfterSales().rows.find((row) => sameId(row.order_id, orderId) && row.status === status) ??
  refuse('订单没有处于该状态的售后')

on('getAfterSalesGoodsList', ({ params, user }) => {
  const order = visibleOrder(params.id, user)
  return { items: returnableItems(order), can_refund_online_pay_amount: order.online_pay_amount }
})

on('createAfterSale', ({ params, user }) => {
  const order = ownOrder(params.order_id, user)
  if (!medicineOrderRecord(order).can_after_sale) refuse('订单不能申请售后')

  // A package gives way to its contents, and a line without contents stands for itself. Two
  // packages with 3 boxes each become one line of 6, so up to 6 boxes may be sent back.
  const bought = returnableItems(order).flatMap((line) => line.set_items ?? [line])
  // One bought line has to cover the whole count asked for: with 3 bought, 3 passes, while 0 and 4
  // are refused.
  const wasBought = ({ quote_id, num }: (typeof params.medicines)[number]) =>
    bought.some((line) => sameId(line.id, quote_id) && num > 0 && num <= asNumber(line.num))
  // `every` is true for an empty list, so the length is tested as well.
  if (!params.medicines.length || !params.medicines.every(wasBought)) refuse('退货商品有误')

  medicineAfterSales().insert({
    order_id: order.id,
    status: 'pending',
    reason: params.reason ?? '',
    refund_amount: asNumber(params.price),
    date_created: now(),
    application: params,
  })
})

on('getExpressCompany', () => expressCompanies)

on('getExpress_company', () => expressCompanies)

on('completeExpress', ({ params: { id, express_number, express_company_id }, user }) => {
  const afterSale = medicineAfterSales().get(id)
  // The after-sale holds no user, so ownership is checked through its order.
  const order = ownOrder(afterSale.order_id, user)
  if (afterSale.status !== 'approved') refuse('售后不在待退货状态')
  // A tracking number is required just for goods the customer has received; otherwise the return
  // goes through without one.
  if (order.delivery_status === DeliveryStatus.received && !express_number) refuse('请输入快递单号')
  afterSale.status = 'returned'
  afterSale.shipment = { express_number, express_company_id: asNumber(express_company_id) }
})

const hasAfterSale = (status: MedicineAfterSale['status']) => (order: MedicineOrder) =>
  medicineAfterSales().rows.some((row) => row.order_id === order.id && row.status === status)

export const reviewAfterSale = control(
  'orders/review-after-sale',
  'Approve or reject the after-sale of a medicine order',
  {
    orderId: aMedicineOrder(hasAfterSale('pending'), 'None waits: apply for one in the app first.'),
    approve: ask('Approved', true),
  },
  ({ orderId, approve }: { orderId: Id; approve: boolean }) => {
    afterSaleOf(orderId, 'pending').status = approve ? 'approved' : 'rejected'
  },
)

control(
  'orders/refund-after-sale',
  'Refund a medicine order whose goods have been sent back',
  {
    orderId: aMedicineOrder(
      hasAfterSale('returned'),
      'None waits: send the goods of an approved after-sale back first.',
    ),
  },
  ({ orderId }: { orderId: Id }) => {
    // Both lookups come before the first write, so a refused one leaves the after-sale and the
    // order unchanged.
    const afterSale = afterSaleOf(orderId, 'returned')
    const order = medicineOrders().get(orderId)
    afterSale.status = 'refunded'
    // With a total of 100, a refund of 30 marks the payment as partly refunded and keeps the order
    // status, while a refund of 100 or more closes the order as refunded.
    if (afterSale.refund_amount < asNumber(order.total_price)) order.pay_status = PayStatus.partlyRefunded
    else Object.assign(order, { order_status: OrderStatus.refunded, pay_status: PayStatus.refunded })
  },
)
