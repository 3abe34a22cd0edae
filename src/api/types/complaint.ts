import type { Id } from './common'

export type ComplaintReasonGroup =
  'live' | 'violation' | 'order' | 'watch_live' | 'shipment' | 'goods' | 'customer_service' | 'promise'

export type ComplaintOptions = Partial<Record<ComplaintReasonGroup, string[] | null>>

export interface NewComplaint {
  type: 'live' | 'order' | 'violation'
  reason: string
  description: string
  order_id?: Id
  /** An id of the reason list, such as "goods-0"; `report_type` is its group. */
  reason_id?: string
  report_type?: string
  phone?: string
  image_urls?: string[]
  app_name?: string
  live_id?: Id
  period_id?: Id
  sharer_id?: Id
}

/** An order that can be complained about. Each kind of order names its fields differently. */
export interface ComplaintOrderRow {
  id?: Id
  order_id?: Id
  avatar?: string
  nick_name?: string
  name?: string
  merchant_name?: string
  medicine?: { title?: string } | null
  product_desc?: string
  productDesc?: string
  product_name?: string
  medicine_name?: string
  price?: Id
  total_price?: Id
  amount?: Id
  order_create_time?: string
  created_time?: string
  date?: string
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
