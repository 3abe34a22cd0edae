/*
 * Places a medicine order that a staff member enters for a student. The student is looked up on
 * behalf of that staff member, the amount is checked and split between online payment and cash on
 * delivery, and one row goes into the order table. Unless the customer has to confirm first, the
 * order then passes straight on to the pharmacy.
 */
import type { BehalfOrderBody } from '@/api/types/order'
import { DeliveryStatus, OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { asNumber } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { userOfPhone, type User } from '../../seed/account/users'
import { medicineOrderRecord, medicineOrders } from '../../seed/orders/medicineOrders'
import { priceOrder, sum } from '../../seed/orders/orderPricing'
import { staffName } from '../../seed/sales/team'
import { now } from '../../seed/time'
import { colleagues } from '../../seed/trainees/colleagues'
import { handToPharmacy } from '../orders/medicineOrderControls'
import { studentFor } from '../trainees/access'

export const isOnBehalf = (body: object): body is BehalfOrderBody => 'agent_buy' in body && body.agent_buy === true

/** Staff set the amount themselves, so neither shipping nor a discount is added to it. */
export function placeOnBehalf(body: BehalfOrderBody, staff: User) {
  const student = studentFor(staff, body.student_id)
  const [amount, deposit] = [asNumber(body.amount), asNumber(body.deposit)]
  if (amount <= 0 || deposit >= amount) refuse('订单金额有误')
  const pay_method = body.pay_method || 'cod'
  // An amount of 30000 with a deposit of 5000 gives 5000 online and 25000 on delivery for either
  // deposit method, 30000 and 0 for 'online', 0 and 30000 for 'cod'.
  const online_pay_amount = { online: amount, deposit, intention_deposit: deposit, cod: 0 }[pay_method]
  const manager = colleagues().find(staff.id)?.manager

  // The result of priceOrder is spread first so that the amounts below win over whatever it
  // calculated.
  const order = medicineOrders().insert({
    ...priceOrder(body.medicines, pay_method),
    amount,
    total_price: amount,
    shipping_charges: 0,
    premium_reduce_price: 0,
    online_pay_amount,
    cash_on_delivery_amount: sum([amount, -online_pay_amount]),
    user_id: student.user_id ?? userOfPhone(student.phone)?.id ?? 0,
    student_id: student.id,
    customer_service: { name: staffName(staff.id) },
    manage: manager ? { name: manager } : null,
    address: body.address,
    order_time: now(),
    order_status: OrderStatus.awaitingCustomer,
    pay_status: PayStatus.unpaid,
    delivery_status: DeliveryStatus.waiting,
  })
  if (!body.need_customer_confirm) handToPharmacy(order)
  return medicineOrderRecord(order)
}
