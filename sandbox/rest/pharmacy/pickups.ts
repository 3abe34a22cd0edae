/*
 * Answers three staff-side calls about goods fetched at a pharmacy. Two list the mall orders that
 * carry a pickup status, through one helper that checks the staff right, selects and sorts; the
 * third lists write-off records and makes the same check itself. Search parameters narrow the rows
 * before `paged` cuts out the wanted page.
 */
import { sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { paged } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import type { User } from '../../seed/account/users'
import { mallOrderRecord, mallOrders } from '../../seed/orders/mallOrders'
import { writeOffRecords } from '../../seed/pharmacy/writeOffRecords'

/** The pickups that are paid for, newest first. `verified` narrows them to those handed over, or to the others. */
function pickupsOf(pharmacyId: string, staff: User, verified?: boolean) {
  requireStaffOf(staff, pharmacyId)
  return mallOrders()
    .rows.filter((order) => sameId(order.pharmacy_id, pharmacyId) && order.pickup_status)
    .filter((order) => verified === undefined || verified === (order.pickup_status === 'verified'))
    .map(mallOrderRecord)
    .sort((a, b) => b.date_created.localeCompare(a.date_created))
}

/**
 * Both pairs of words map to one flag. A value that is not listed gives undefined, which
 * `pickupsOf` takes as no narrowing: `pending` keeps the orders not yet verified, a missing
 * parameter keeps both kinds.
 */
const VERIFIED: Record<string, boolean> = { completed: true, pending: false, verified: true, unverified: false }

on('getOrderListManagementSide', ({ params, user, pharmacyId }) => {
  const rows = pickupsOf(pharmacyId, user, VERIFIED[params.pickup])
  return paged(
    rows.filter((row) => matches(params.order_code, row.order_code)),
    params,
  )
})

on('getPickupVerificationList', ({ params, user, pharmacyId }) => {
  const rows = pickupsOf(pharmacyId, user, VERIFIED[params.pickup_status]).filter((row) =>
    (['order_code', 'phone', 'store_code'] as const).every((field) => matches(params[field], row[field])),
  )
  return paged(rows, params)
})

on('getOrderPickupRecords', ({ params, user, pharmacyId }) => {
  requireStaffOf(user, pharmacyId)
  const rows = writeOffRecords().rows.filter(
    (row) => sameId(row.pharmacy_id, pharmacyId) && matches(params.order_code, row.order_code),
  )
  // `filter` has made a new array, so reversing it in place leaves the stored records in their
  // order.
  return paged(rows.reverse(), params)
})
