import type { AddressFields } from './address'
import type { Id, PageParams } from './common'

/** A trainee: one customer in one column. */
export interface StudentRecord {
  id: Id
  /** The WeChat nickname; blank until the trainee has bound WeChat. */
  nickname?: string
  /** The name that staff gave the trainee. */
  name?: string
  /** The remark. */
  names?: string
  avatar?: string
  /** The number that the trainee signs in with. The server may mask digits with "*". */
  phone?: string
  /** Further contact numbers. */
  phones?: string[] | null
  address?: Partial<AddressFields> | null
  wechat_user_id?: Id
  union_id?: string
  column_id?: Id
  column_name?: string
  period_id?: Id
  period_name?: string
  /** The trainee has watched the period through. */
  period_complete?: boolean
  /** The titles of the trainee's tags. */
  labels?: string[] | null
  is_block?: boolean
  /** The signed-in employee may act on the trainee, and not only chat. */
  is_under?: boolean
  can_order?: boolean
  /** 0 until `setStudentUserId` has linked a sales customer. */
  sale_customer_id?: Id
  /** The `phone_user_id` of the customer's account. */
  user_id?: Id
  pharmacy_id?: Id
  /** The name of the customer-service person who looks after the trainee. */
  sharer?: string
  team_name?: string
  /** Where the trainee's IP address lies. */
  area?: string
  first_enter_time?: string
  latest_enter_time?: string
  /** Seconds. */
  watch_time?: number
  /** Fen. */
  red_packet_amount?: number
  red_packet_num?: number
  /** The picture id of the binding card. */
  bind_image?: string
}

export type StudentSearchField = 'wechat_userid' | 'name' | 'phone' | 'manager' | 'customer_service'

/** An empty text leaves a filter out. */
export interface StudentFilter {
  pharmacy_id?: Id
  column_id?: Id
  period_id?: Id
  search_field?: StudentSearchField | ''
  /** For "customer_service", the colleague's id. */
  search?: Id
  /** Positions in the pharmacy's columns and in that column's periods, where 0 stands for all. */
  column_index?: number
  camp_index?: number
  /** Only those who have, or have not, watched the period through. */
  complete?: boolean
  show_period_complete?: boolean
}

/** What is left out stays as it is. */
export type StudentChanges = Pick<StudentRecord, 'id' | 'name' | 'phone' | 'phones' | 'address'>

export type CustomerLink = Pick<StudentRecord, 'sale_customer_id' | 'user_id'>

export interface StudentBlock {
  student_id: Id
  pharmacyid: Id
  column_id?: Id
}

export interface StudentColumnEntry {
  /** The column's id. */
  id: Id
  name?: string
  address?: string
  /** The customer's trainee record in that column. */
  student_id?: Id
}

/** The columns in which somebody is a trainee. */
export interface StudentColumns {
  names?: string
  columns?: StudentColumnEntry[] | null
}

export interface CustomerServiceRecord {
  id: Id
  name?: string
  phone?: string
  /** The sales channel that the person belongs to. */
  share_name?: string
}

export interface CustomerServiceQuery extends PageParams {
  pharmacy_id: Id
  search?: string
  search_field?: 'name' | 'phone' | 'team'
}

/** One visit of a trainee to a lesson. */
export interface ClassHistoryRecord {
  column_name?: string
  period_name?: string
  live_title?: string
  red_packet_count?: number
  /** Fen. */
  red_packet_amount?: number
  /** Seconds. */
  watch_time?: number
  in_time?: string
  out_time?: string
}

export type AuditStatus = 'pending' | 'approved' | 'rejected'

/** An application to watch a column. */
export interface StudentAuditRecord {
  id: Id
  nickname?: string
  head_img_url?: string
  created_time?: string
  name?: string
  student_name?: string
  wechat_user_id?: Id
  phone_number?: string
  column_name?: string
  period_name?: string
  /** The customer-service person of the channel. */
  customer_name?: string
  audit_status?: AuditStatus
  status?: AuditStatus
}

export type AuditSearchField =
  'all' | 'wechat_user_id' | 'nickname' | 'name' | 'phone' | 'customer_service' | 'manager' | 'column' | 'period'

export interface AuditQuery extends PageParams {
  pharmacy_id: Id
  audit_status: AuditStatus
  search_field: AuditSearchField
  search: string
}
