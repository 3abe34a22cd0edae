import type { ComplaintOptions } from '@/api/types/complaint'
import { defineTable } from '../../core/state'
import { medicineOrderRecord, medicineOrders, OrderId } from '../orders/medicineOrders'
import { daysAgo } from '../time'
import { accounts } from './users'

export interface Complaint {
  id: number
  user_id: number
  status: string
  type: string
  reason: string
  desc: string
  date_created: string
  date_updated: string
  live_id?: string
  order_code?: string
  result?: string
}

export const complaintOptions: ComplaintOptions = {
  live: ['夸大药品功效', '虚假宣传或价格欺诈', '诱导私下交易', '低俗或不文明言行', '其他违规内容'],
}

const completedOrder = () => medicineOrderRecord(medicineOrders().get(OrderId.completed))

export const complaints = defineTable((): Complaint[] => [
  {
    ...{ id: 1, user_id: accounts.customer.id, status: '已处理', type: '交易投诉', reason: '商品包装破损' },
    ...{ order_code: completedOrder().order_code, date_created: daysAgo(3), date_updated: daysAgo(2) },
    desc: '收到时外盒被压扁，其中一板药片的铝箔已经破了。',
    result: '已为您补发一盒，并提醒仓库加强包装。给您带来不便，非常抱歉。',
  },
  {
    ...{ id: 2, user_id: accounts.customer.id, status: '待处理', type: '直播举报', reason: '夸大药品功效' },
    ...{ desc: '主播说吃了可以停掉降压药，请核实。', date_created: daysAgo(1), date_updated: daysAgo(1) },
  },
])
