/*
 * Takes complaints from users and lists them, and offers the orders a complaint can be about. A
 * complaint stores the order's code and a readable type name, so that its record can be listed
 * without another lookup.
 */
import { asText, sameId } from '@/utils/loose'
import { formatYuanAmount } from '@/utils/money'
import { paged } from '../../core/answers'
import { on } from '../../core/rest'
import { picture } from '../../media/pictures'
import { complaintOptions, complaints } from '../../seed/account/complaints'
import { medicineOrderRecord, medicineOrders } from '../../seed/orders/medicineOrders'
import { now } from '../../seed/time'

const TYPE_NAMES = { live: '直播举报', order: '交易投诉', violation: '违规举报' }

on('getComplainOptions', () => complaintOptions)

on('getComplaintUserOrderList', ({ params, user }) => {
  // Both ends are inclusive. A missing or unreadable time parses to NaN, with which every
  // comparison is false, so the list comes out empty.
  const [start, end] = [Date.parse(params.created_time_start), Date.parse(params.created_time_end)]
  return medicineOrders()
    .rows.filter(
      ({ user_id, order_time }) =>
        user_id === user.id && Date.parse(order_time) >= start && Date.parse(order_time) <= end,
    )
    .map(medicineOrderRecord)
    .sort((a, b) => b.order_time.localeCompare(a.order_time))
    .map(({ order_id, pharmacy_name, items, amount, order_time }) => ({
      order_id,
      merchant_name: pharmacy_name,
      avatar: picture('avatar', pharmacy_name),
      medicine: { title: items?.[0]?.medicine?.medicine_name },
      product_name: '药品套餐',
      amount: formatYuanAmount(amount),
      created_time: order_time,
    }))
})

on('createComplaint', ({ params, user }) => {
  // The order is optional, since a complaint may concern a live stream instead; without one
  // order_code stays undefined.
  const order = params.order_id ? medicineOrderRecord(medicineOrders().get(params.order_id)) : undefined
  complaints().insert({
    user_id: user.id,
    status: '待处理',
    type: TYPE_NAMES[params.type],
    reason: params.reason,
    desc: params.description,
    order_code: order?.order_code,
    phone: params.phone,
    image_urls: params.image_urls,
    live_id: asText(params.live_id),
    date_created: now(),
    date_updated: now(),
  })
})

on('getMyComplainList', ({ params, user }) => {
  // The search value must be the WeChat id of the signed-in user. Any other id gives an empty
  // page, not someone else's complaints.
  const found = complaints().rows.filter((row) => row.user_id === user.id && sameId(user.wechat_user_id, params.search))
  return paged(found.reverse(), params)
})
