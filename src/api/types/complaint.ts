import type { Id } from './common'

export type ComplaintReasonGroup =
  'live' | 'violation' | 'order' | 'watch_live' | 'shipment' | 'goods' | 'customer_service' | 'promise'

export type ComplaintOptions = Partial<Record<ComplaintReasonGroup, string[] | null>>

export interface NewComplaint {
  type: 'live' | 'order' | 'violation'
  reason: string
  description: string
  live_id?: Id
}

export interface ComplaintRecord {
  id: Id
  /** As it is shown; "已处理" once handled. */
  status?: string
  type?: string
  reason?: string
  desc?: string
  order_code?: string
  date_created?: string
  date_updated?: string
  result?: string
}
