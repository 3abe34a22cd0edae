import type { Yuan } from '@/utils/money'
import type { Id, PageParams } from './common'
import type { MedicineOrderRecord } from './order'

/** One of a pharmacy's sales team. */
export interface ServiceAccount {
  id: Id
  name?: string
  phone?: string
  phone_user_id?: Id
  /** The `phone_user_id` of the team's manager. */
  manager_id?: Id
  commission_ratio?: number
  date_created?: string
  date_updated?: string
}

export interface ServiceAccountBody {
  name: string
  phone: string
  commission_ratio: number
  pharmacy_id?: Id
}

export interface MarketingOverview {
  manager_name?: string
  wait_confirm_order_count?: number
  wait_deliver_order_count?: number
  /** Shipped and awaiting receipt. */
  wait_reviler_order_count?: number
  wait_evaluation_order_count?: number
  /** All that has been sold. */
  revenue?: Yuan
  /** All that the representative has earned. */
  sales?: Yuan
  orderCount?: number
}

/** Follows one customer through health table, prescription and order. */
export interface MarketingTaskRecord {
  id: Id
  customer_service_name?: string
  customer_name?: string
  wechat_user_id?: Id
  status?: string
  date_updated?: string
  remark?: string
}

export interface MarketingTaskLogRecord {
  status?: string
  desc?: string
  date_updated?: string
  /** The health table. */
  customer_info_id?: Id
  order_id?: Id
}

export interface VisitorRecord {
  customer_name?: string
  customer_phone?: string
  name?: string
  /** Empty for the user's own visitors. */
  customer_service_name?: string
  count?: number
  /** The latest visit; the server spells it so. */
  data_updated?: string
}

export type SalesOrderFilter = 'all' | 'wait_confirm' | 'wait_deliver' | 'send' | 'wait_comment' | 'finish'

export interface SalesOrderParams extends PageParams {
  created_time_start: string
  created_time_end: string
  /** A `SalesOrderFilter`. */
  order_status?: string
  search: string
  pharmacy_id?: Id
  phone_user_id?: Id
}

/** A medicine order as the sales lists show it. */
export interface SalesOrderRecord extends MedicineOrderRecord {
  id: Id
  pharmacy?: { id?: Id; name?: string } | null
  marketing_manager?: { phone_user_id?: Id; name?: string } | null
  /** The member; 0 for an order without one. */
  sale_customer_id?: Id
  sale_customer?: { name?: string } | null
  doctor?: string
}
