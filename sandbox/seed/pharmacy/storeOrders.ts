/*
 * Seeds the orders that other customers have placed with the pharmacies, in varied states of
 * confirmation, shipping and closing. Each row names quotes, pay method and status codes;
 * `otherBuyersOrders` prices it with `priceOrder` and derives buyer, quantity, age and id from its
 * position. Moving a row therefore changes all of these, and `StoreOrderId` has to be kept in
 * step.
 */
import type { MedicinePayMethod } from '@/api/types/order'
import {
  DeliveryStatus as Delivery,
  OrderStatus as Order,
  PayStatus as Pay,
} from '@/features/orders/medicineOrders/codes'
import { accounts } from '../account/users'
import type { MedicineOrder } from '../orders/medicineOrders'
import { priceOrder } from '../orders/orderPricing'
import { PackageId } from '../shop/packages'
import { quoteIdOf } from '../shop/quotes'
import { daysAgo } from '../time'
import { buyerAt, NO_ACCOUNT } from './buyers'
import { PharmacyId } from './pharmacies'

/** The two with `sf` are the second pharmacy's, which ships with one click. */
export const StoreOrderId = {
  toConfirm: 80,
  packageToConfirm: 79,
  toShip: 78,
  sfToShip: 77,
  sfPackageToShip: 76,
  shipped: 64,
  completed: 63,
} as const

type Row = [quoteIds: number[], MedicinePayMethod, order: number, pay: number, delivery: number]

/**
 * Paid online and waiting for the pharmacy. All ids in one call form one order, so they must
 * belong to one pharmacy, or `priceOrder` refuses them.
 */
const toConfirm = (...quoteIds: number[]): Row => [
  quoteIds,
  'online',
  Order.awaitingPharmacy,
  Pay.paid,
  Delivery.waiting,
]
const toShip = (...quoteIds: number[]): Row => [quoteIds, 'online', Order.accepted, Pay.paid, Delivery.packing]

// Newest first, from the id of `toConfirm` down.
const ROWS: Row[] = [
  toConfirm(quoteIdOf(2), quoteIdOf(9)),
  [[PackageId.cold], 'deposit', Order.awaitingPharmacy, Pay.depositPaid, Delivery.waiting],
  toShip(quoteIdOf(14)),
  toShip(quoteIdOf(3, PharmacyId.order), quoteIdOf(6, PharmacyId.order)),
  toShip(PackageId.sugar),
  toConfirm(quoteIdOf(11, PharmacyId.order)),
  [[quoteIdOf(40)], 'cod', Order.awaitingPharmacy, Pay.unpaid, Delivery.waiting],
  ...[4, 6, 10, 12, 13, 16, 17, 35, 37].map((medicineId) => toConfirm(quoteIdOf(medicineId))),
  [[quoteIdOf(36)], 'online', Order.accepted, Pay.paid, Delivery.shipped],
  [[quoteIdOf(34)], 'online', Order.completed, Pay.paid, Delivery.received],
  [[quoteIdOf(41)], 'online', Order.cancelledByPharmacy, Pay.refunded, Delivery.waiting],
]

/** What other customers have ordered, oldest first. Those of the first pharmacy came through its first sales team. */
export const otherBuyersOrders = () =>
  ROWS.map(([quoteIds, payMethod, order_status, pay_status, delivery_status], at): MedicineOrder => {
    // Quantities alternate by position: one of each in even rows, two in odd ones. `at` starts at
    // 0.
    const priced = priceOrder(
      quoteIds.map((quote_id) => ({ quote_id, num: 1 + (at % 2) })),
      payMethod,
    )
    // Every third row, from the one at 2, goes to the manager and the others to the assistant.
    // Orders of other pharmacies get neither, because the condition below then spreads `false`,
    // which adds nothing.
    const agent =
      at % 3 === 2
        ? { manage: { name: accounts.manager.name } }
        : { customer_service: { name: accounts.assistant.name } }
    // The id counts down from 80, so the shipped row at 16 is 64 and the completed one at 17 is
    // 63, matching `StoreOrderId`. Adding a row above them would shift both. Ages grow by 0.2 days
    // a row, and the final reversal puts the oldest first.
    return {
      ...priced,
      order_status,
      pay_status,
      delivery_status,
      ...(priced.pharmacy_id === PharmacyId.live && agent),
      id: StoreOrderId.toConfirm - at,
      user_id: NO_ACCOUNT,
      address: buyerAt(at),
      order_time: daysAgo(0.05 + at * 0.2),
    }
  }).reverse()
