/*
 * Works out which representative a medicine order counts for and builds the sales view of that
 * order. `soldBy` puts the seller's name on an order, `ownerOfOrder` reads it back when the buyer
 * is no member, and `salesOrderRecord` builds on that answer. The link is the name alone, so it
 * must stay equal to the name in the colleagues table.
 */
import type { SalesOrderRecord } from '@/api/types/sales'
import { OrderStatus } from '@/features/orders/medicineOrders/codes'
import { users } from '../account/users'
import { DoctorId, doctors } from '../health/doctors'
import { medicineOrderRecord, type MedicineOrder } from '../orders/medicineOrders'
import { colleagues } from '../trainees/colleagues'
import { memberOfAccount } from './members'
import { managerOf, staffName, staffPhoneUserId } from './team'

/** The fields by which an order names the representative who brought it. */
export function soldBy(id: number): Pick<MedicineOrder, 'customer_service' | 'manage'> {
  const seller = { name: staffName(id) }
  return users().find(id)?.is_manager ? { manage: seller } : { customer_service: seller }
}

/** A member's order counts for whoever owns the member now; any other for the representative whom it names. */
export function ownerOfOrder({ user_id, customer_service, manage }: MedicineOrder) {
  // A name that no colleague bears leaves `named` undefined, so a non-member's order then has no
  // owner.
  const named = colleagues().rows.find(({ name }) => name === (customer_service ?? manage)?.name)
  return memberOfAccount(user_id) ?? (named && { pharmacy_id: named.pharmacy_id, service_id: named.id })
}

export function salesOrderRecord(order: MedicineOrder): SalesOrderRecord {
  const member = memberOfAccount(order.user_id)
  const seller = colleagues().find(ownerOfOrder(order)?.service_id)
  // A seller who is their own manager gets null for `customer_service` below. So does an order
  // without a seller, as both sides are then undefined.
  const leader = seller && managerOf(seller)
  // `||` lets an empty member name fall through to the nickname, then to the name on the address.
  const name = member?.name || users().find(order.user_id)?.nick_name || order.address?.name
  const record = medicineOrderRecord(order)
  return {
    ...record,
    customer: { name },
    sale_customer: { name },
    sale_customer_id: member?.id ?? 0,
    pharmacy: { id: order.pharmacy_id, name: record.pharmacy_name },
    customer_service: seller === leader ? null : { name: seller?.name },
    marketing_manager: leader && { name: leader.name, phone_user_id: staffPhoneUserId(leader.id) },
    doctor: record.recipe_image && doctors().get(order.doctor_id ?? DoctorId.online).name,
    cash_on_delivery: Number(order.cash_on_delivery_amount) > 0,
    can_confirm_user_order: order.order_status === OrderStatus.awaitingCustomer,
  }
}
