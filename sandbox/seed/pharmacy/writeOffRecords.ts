/*
 * Seeds the log of pickups checked off at the store, from the completed mall orders of buyers
 * without an account. `writeOffOf` makes a single entry; the table runs it once or twice per order
 * and numbers the results.
 */
import type { WriteOffRecord } from '@/api/types/backOffice'
import { defineTable } from '../../core/state'
import { mallOrderRecord, mallOrders, type MallOrder } from '../orders/mallOrders'
import { NO_ACCOUNT } from './buyers'

export type VerifyMethod = 'pickup_code' | 'scan'

/**
 * The result follows from `fail_reason` alone: with a reason the entry has failed, without one it
 * succeeded. Store, phone and order number come from `mallOrderRecord`, so they match what the
 * order itself shows.
 */
export function writeOffOf(order: MallOrder, verify_method: VerifyMethod, date_created: string, fail_reason?: string) {
  const { order_code, pharmacy_name: store_name, phone: buyer_phone, pharmacy_id } = mallOrderRecord(order)
  const result = fail_reason ? 'failed' : 'success'
  return { pharmacy_id, order_code, store_name, buyer_phone, date_created, verify_method, result, fail_reason }
}

/** Oldest first. Every third buyer gave a wrong code at first. */
export const writeOffRecords = defineTable((): (WriteOffRecord & { pharmacy_id: number })[] =>
  mallOrders()
    .rows.filter((order) => order.user_id === NO_ACCOUNT && order.order_status === 'completed')
    .flatMap((order, at) =>
      at % 3 === 0
        ? [
            writeOffOf(order, 'pickup_code', order.date_created, '自提码不正确'),
            writeOffOf(order, 'pickup_code', order.date_created),
          ]
        : [writeOffOf(order, 'scan', order.date_created)],
    )
    .map((record, at) => ({ ...record, id: at + 1 })),
)
