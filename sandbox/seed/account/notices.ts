/*
 * Seeds the demo customer's notices and adds new ones when an order changes. Both paths write to
 * the same table; sendOrderNotice takes its wording from ORDER_NOTICES, while the seeded rows
 * carry their own.
 */
import type { Notice } from '@/api/types/notice'
import { defineTable } from '../../core/state'
import { LiveBindId } from '../live/liveRooms'
import { OrderId } from '../orders/medicineOrders'
import { minutesAgo, now } from '../time'
import { accounts } from './users'

export interface StoredNotice extends Notice {
  id: number
  user_id: number
}

/**
 * The kind holds the type and, after a slash, an optional sub_type. The age is in hours and may be
 * a fraction.
 */
type Row = [kind: string, title: string, content: string, param: Notice['param'], hoursAgo: number]

// Oldest first; the first has been read.
// prettier-ignore
const ROWS: Row[] = [
  ['recipe', '处方已开具', '医生已为您开具电子处方，药师审核后即可发货。', { orderID: OrderId.completed }, 240],
  ['system', '节假日配送安排', '节假日期间门店照常营业，快递可能延迟1至2天，慢病用药请提前备好。', null, 50],
  ['order/merchant_confirm', '商家已接单', '药店已确认您的订单，正在为您配药。', { orderID: OrderId.toShip }, 26],
  ['order/shipped', '订单已发货', '您的药品已交给快递，请保持电话畅通。', { orderID: OrderId.shipped }, 5],
  ['system', '直播已开始', '您预约的健康直播已经开始，点击进入直播间。', { liveID: LiveBindId.live, sharerID: accounts.service.id }, 0.2],
]

export const notices = defineTable(() =>
  ROWS.map(([kind, title, content, param, hoursAgo], index): StoredNotice => {
    // The kind order/shipped gives order and shipped; system has no slash, so its sub_type is
    // undefined.
    const [type, sub_type] = kind.split('/')
    // Ages are turned into minutes, so 0.2 hours becomes 12 minutes and 240 hours becomes 14,400.
    return {
      id: index + 1,
      user_id: accounts.customer.id,
      type,
      sub_type,
      title,
      content,
      param,
      is_read: index === 0,
      date_created: minutesAgo(hoursAgo * 60),
    }
  }),
)

/**
 * The keys are the sub_type values that sendOrderNotice accepts, so a new entry here also widens
 * its parameter type.
 */
const ORDER_NOTICES = {
  wait_merchant_confirm: { title: '新订单待确认', content: '有一笔新订单等待药店确认，请及时处理。' },
  merchant_confirm: { title: '商家已接单', content: '药店已确认您的订单，正在为您配药。' },
  shipped: { title: '订单已发货', content: '您的药品已交给快递，请保持电话畅通。' },
  merchant_cancel: { title: '订单已被商家取消', content: '药店取消了您的订单，已付款项将原路退回。' },
}

/**
 * The receiver is passed separately because it need not be the buyer: wait_merchant_confirm is
 * worded for the pharmacy.
 */
export function sendOrderNotice(user_id: number, order: { id: number }, sub_type: keyof typeof ORDER_NOTICES) {
  const param = { orderID: order.id }
  notices().insert({
    ...ORDER_NOTICES[sub_type],
    user_id,
    type: 'order',
    sub_type,
    param,
    is_read: false,
    date_created: now(),
  })
}
