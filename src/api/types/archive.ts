import type { Id, PageParams } from './common'
import type { FamilyMember } from './family'
import type { ShareTable } from './share'

export type ArchiveStatus = 'draft' | 'pending' | 'approved' | 'rejected'

/** A health archive: built by staff for a medication person, reviewed by a doctor and shared with the customer. */
export interface ArchiveRecord extends Pick<
  ShareTable,
  'price' | 'pay_method' | 'deposit' | 'custom_quote_set' | 'quotes'
> {
  id: Id
  code?: string
  status?: ArchiveStatus
  date_created?: string
  student_id?: Id
  /** The customer's phone-user id. */
  user_id?: Id
  wechat_user_id?: Id
  avatar?: string
  nick_name?: string
  /** The customer's member record. */
  sale_customer?: { id: Id } | null
  pharmacy_id?: Id
  pharmacy_name?: string
  /** The doctor whom it is shared with; 0 for none. */
  doctor_id?: Id
  review_doctor_id?: Id
  review_time?: string
  /** What the reviewing doctor tells customer service. */
  cs_opinion?: string
  send_customer_time?: string
  team_name?: string
  /** The health information form behind the archive. */
  customer_info_id?: Id
  /** The doctor's advice. */
  opinion?: string
  /** Why the doctor has refused it. */
  rejected_reason?: string
  review_doctor_name?: string
  hospital?: string
  sharer_id?: Id
  sharer_name?: string
  family_member?: FamilyMember | null
  /** The sign data: a list of `SignQuestion` as JSON text. */
  health_json?: string
  /** The health information form: a list of `HealthQuestion` as JSON text. */
  info_json?: string
}

export interface ArchiveQuery extends PageParams {
  pharmacy_id: Id
  status: ArchiveStatus | 'all'
  search_field: 'nick_name' | 'code' | 'wechat_user_id' | ''
  search: string
  role: 'doctor' | ''
  student_id?: Id
}

export interface ArchiveReview {
  id: Id
  action: 'approved' | 'rejected'
  opinion?: string
  rejected_reason?: string
  cs_opinion?: string
}

/** A prescription as the customer's health record lists it. */
export interface RecipeListRow {
  id: Id
  /** Missing once the person has been deleted. */
  family_member?: FamilyMember | null
  date_created?: string
  /** "pending", "approved" or "rejected". */
  status?: string
  diagnosis?: string
  recipe_image?: string
}
