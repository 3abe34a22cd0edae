/*
 * Holds the complaints that users file, with no rows seeded, and the reasons offered for a
 * complaint about a live broadcast.
 */
import type { ComplaintOptions } from '@/api/types/complaint'
import { defineTable } from '../core/state'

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

export const complaints = defineTable<Complaint>()
