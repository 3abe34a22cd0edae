import type { Id } from '@/api/types/common'
import type { MedicinePayMethod } from '@/api/types/order'
import { DeliveryStatus, OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { hasAnyRole } from '@/utils/roles'
import { refuse } from '../../core/answers'
import { control } from '../../core/controls'
import { defineState } from '../../core/state'
import { sendOrderNotice } from '../../seed/account/notices'
import { users } from '../../seed/account/users'
import { recipes } from '../../seed/health/recipes'
import { isUnderWay, medicineOrders, OrderId, PARCEL_ROUTE, type MedicineOrder } from '../../seed/orders/medicineOrders'
import { now } from '../../seed/time'

export const orderTerms = defineState(() => ({ payMethod: 'online' as MedicinePayMethod }))

export const setPayMethod = control(
  'set-pay-method',
  'Choose how new medicine orders are paid: online, deposit, intention_deposit or cod',
  { payMethod: 'deposit' },
  ({ payMethod }: { payMethod: MedicinePayMethod }) => void (orderTerms().payMethod = payMethod),
)

/** The order waits for the pharmacy's confirmation, and those who run the store hear of it. */
export function handToPharmacy(order: MedicineOrder) {
  order.order_status = OrderStatus.awaitingPharmacy
  const staff = users().rows.filter((user) =>
    hasAnyRole(user.rolesByPharmacy[order.pharmacy_id], ['shop', 'pharmacy_admin']),
  )
  for (const { id } of staff) sendOrderNotice(id, order, 'wait_merchant_confirm')
}

export const markOrderPaid = control(
  'pay-order',
  'Mark a medicine order as paid',
  { id: OrderId.unpaid },
  ({ id }: { id: Id }) => {
    const order = medicineOrders().get(id)
    if (order.order_status !== OrderStatus.placed) refuse('订单不在待付款状态')
    order.pay_status = order.pay_method === 'online' ? PayStatus.paid : PayStatus.depositPaid
    // An intention deposit is paid before the doctor has prescribed.
    if (recipes().find(order.recipe_id)?.status === 'pending') order.order_status = OrderStatus.awaitingPrescription
    else handToPharmacy(order)
  },
)

const traceAt = ([logistics_status, desc]: readonly [string, string]) => ({ logistics_status, desc, time: now() })

export function dispatchOrder(order: MedicineOrder, express_company = '顺丰速运', express_number = `SF${Date.now()}`) {
  Object.assign(order, { express_company, express_number, traces: PARCEL_ROUTE.slice(0, 2).map(traceAt) })
  order.order_status = OrderStatus.accepted
  order.delivery_status = DeliveryStatus.shipped
}

export const shipOrder = control(
  'ship-order',
  'Ship a medicine order',
  { id: OrderId.toShip },
  ({ id }: { id: Id }) => {
    const order = medicineOrders().get(id)
    const isReady = order.order_status === OrderStatus.accepted || order.order_status === OrderStatus.awaitingPharmacy
    if (!isReady || order.delivery_status >= DeliveryStatus.shipped) refuse('订单不在待发货状态')
    dispatchOrder(order)
  },
)

export const deliverOrder = control(
  'deliver-order',
  'Hand a shipped medicine order to the customer, who then confirms the receipt',
  { id: OrderId.shipped },
  ({ id }: { id: Id }) => {
    const order = medicineOrders().get(id)
    if (!isUnderWay(order)) refuse('订单不在运输中')
    order.traces?.push(...PARCEL_ROUTE.slice(order.traces.length).map(traceAt))
  },
)
