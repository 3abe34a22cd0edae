/*
 * Lists a buyer's orders and after-sales, latest rows first, and lets pharmacy staff tell a buyer
 * that goods are ready for pickup.
 */
import { paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { mallAfterSaleRecord, mallAfterSales, mallOrderRecord, mallOrders } from '../../seed/orders/mallOrders'
import type { User } from '../../seed/account/users'
import { staffMallOrder } from './mallOrders'

on('getMallOrderList', ({ params, user }) => {
  const { order_status, search } = params
  const rows = mallOrders()
    .rows.filter((order) => order.user_id === user.id && (!order_status || order.order_status === order_status))
    .map(mallOrderRecord)
  // The search runs on the finished records because it looks at their order_code. Reversing is
  // harmless to the table, as filter has made a new array.
  return paged(rows.filter((row) => matches(search, row.order_code)).reverse(), params)
})

on('getAfterSaleList', ({ params, user }) => {
  const rows = mallAfterSales()
    .rows.filter((row) => mallOrders().get(row.order_id).user_id === user.id)
    .map(mallAfterSaleRecord)
  return paged(rows.filter((row) => matches(params.search, row.after_sale_no, row.order_no)).reverse(), params)
})

function notifyOfPickup(id: unknown, staff: User) {
  const order = staffMallOrder(id, staff)
  if (order.order_status !== 'pending_pickup') refuse('订单不在待自提状态')
  // This is the pickup's own status; order_status stays pending_pickup, which is why a notice can
  // be sent again.
  order.pickup_status = 'pending_pickup'
  order.notified_pickup = 1
}

on('notifyPickup', ({ params, user }) => notifyOfPickup(params.id, user))

on('resendPickupNotify', ({ params, user }) => notifyOfPickup(params.id, user))
