/*
 * Provides the reasons a user can choose from when complaining and seeds two complaints of the
 * demo customer, one handled and one still open.
 */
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
  phone?: string
  image_urls?: string[]
  result?: string
}

/**
 * The seeded reason 商品包装破损 is in none of these lists, so a stored reason should not be assumed to
 * be one of them.
 */
export const complaintOptions: ComplaintOptions = {
  live: ['夸大药品功效', '虚假宣传或价格欺诈', '诱导私下交易', '低俗或不文明言行', '其他违规内容'],
  violation: ['色情低俗', '诱导消费或分享', '骚扰', '欺诈', '恶意营销', '违法犯罪'],
  order: ['商品破损或漏发', '商品与描述不符', '迟迟不发货', '商家拒绝退款'],
  watch_live: ['视频无法播放', '答题红包未到账'],
  shipment: ['迟迟不发货', '物流长时间未更新'],
  goods: ['商品破损或漏发', '临近有效期', '商品与描述不符'],
  customer_service: ['无人回复', '态度不好'],
  promise: ['赠品未发放', '优惠未兑现'],
}

/**
 * A function, so the order table is read when the complaints are built and not while the modules
 * load. The code comes from the order's record, which keeps the two in step.
 */
const completedOrder = () => medicineOrderRecord(medicineOrders().get(OrderId.completed))

/**
 * Times are relative to now: the first complaint was filed three days ago and answered a day
 * later, while the open one has equal dates and no result.
 */
export const complaints = defineTable((): Complaint[] => [
  {
    id: 1,
    user_id: accounts.customer.id,
    status: '已处理',
    type: '交易投诉',
    reason: '商品包装破损',
    order_code: completedOrder().order_code,
    date_created: daysAgo(3),
    date_updated: daysAgo(2),
    desc: '收到时外盒被压扁，其中一板药片的铝箔已经破了。',
    result: '已为您补发一盒，并提醒仓库加强包装。给您带来不便，非常抱歉。',
  },
  {
    id: 2,
    user_id: accounts.customer.id,
    status: '待处理',
    type: '直播举报',
    reason: '夸大药品功效',
    desc: '主播说吃了可以停掉降压药，请核实。',
    date_created: daysAgo(1),
    date_updated: daysAgo(1),
  },
])
