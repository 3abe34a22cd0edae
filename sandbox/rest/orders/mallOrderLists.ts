import { notFound, paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { mallAfterSaleRecord, mallAfterSales, mallOrderRecord, mallOrders } from '../../seed/orders/mallOrders'
import type { User } from '../../seed/account/users'

on('getMallOrderList', ({ params, user }) => {
  const { order_status, search = '' } = params
  const rows = mallOrders()
    .rows.filter((order) => order.user_id === user.id && (!order_status || order.order_status === order_status))
    .map(mallOrderRecord)
  return paged(rows.filter((row) => row.order_code.includes(search.trim())).reverse(), params)
})

on('getAfterSaleList', ({ params, user }) => {
  const search = params.search?.trim() ?? ''
  const rows = mallAfterSales()
    .rows.filter((row) => mallOrders().get(row.order_id).user_id === user.id)
    .map(mallAfterSaleRecord)
  return paged(
    rows.filter((row) => row.after_sale_no.includes(search) || row.order_no.includes(search)).reverse(),
    params,
  )
})

function notifyOfPickup(id: unknown, staff: User) {
  const order = mallOrders().get(id)
  if (!staff.rolesByPharmacy[order.pharmacy_id]) notFound('订单不存在')
  if (order.order_status !== 'pending_pickup') refuse('订单不在待自提状态')
  order.pickup_status = 'pending_pickup'
  order.notified_pickup = 1
}

on('notifyPickup', ({ params, user }) => notifyOfPickup(params.id, user))

on('resendPickupNotify', ({ params, user }) => notifyOfPickup(params.id, user))
