import type { Notice } from '@/api/types/notice'
import { defineTable } from '../../core/state'
import { LiveBindId } from '../live/liveRooms'
import { OrderId } from '../orders/medicineOrders'
import { minutesAgo } from '../time'
import { accounts } from './users'

export interface StoredNotice extends Notice {
  id: number
  user_id: number
}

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
    const [type, sub_type] = kind.split('/')
    return {
      ...{ id: index + 1, user_id: accounts.customer.id, type, sub_type, title, content, param },
      ...{ is_read: index === 0, date_created: minutesAgo(hoursAgo * 60) },
    }
  }),
)
