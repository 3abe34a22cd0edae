import type { Id } from './common'
import type { CampPeriod } from './course'

/** The reviewed papers behind a column or a lesson, which a customer sees before watching. */
export interface CourseMaterials {
  /** Pictures by position: 0 the studio, 1 and 5 the speaker, 2 the broadcast certificate, 3 and 4 the approval. */
  qualifications?: string[] | null
  tv_entity_name?: string
  play_entity_name?: string
  speaker?: string
  work_unit?: string
  product_approval_number?: string
  tv_name?: string
  /** The papers of the speaker's institution. */
  manager_entity_image?: { image_url?: string } | null
}

/** What the lead-in page reads of a lesson. */
export interface LeadInLesson extends CourseMaterials {
  title?: string
  live_type?: string
  allow_share?: boolean
}

/** The link by which a visitor came. `code_id` is its scene code, or 0 for a visit from the course tab. */
export interface LinkSource {
  sharer_id?: Id
  code_id?: Id
}

export interface BindingAnswer {
  /** The customer may order from the broadcast; without it, `qr_code` is the picture by which to reach customer service. */
  is_perm?: boolean
  qr_code?: string
  /** The customer belongs to another employee than the sharer. */
  bind_user_prompt?: boolean
  own_service_name?: string
  /** The sharer. */
  service_name?: string
  /** The customer's member code, avatar and name. */
  code?: string
  avatar?: string
  name?: string
}

export interface EnrollingPeriod extends CampPeriod {
  enroll_name?: string
  /** A display text, such as "未开始" or "已结束". */
  enroll_status?: string
  has_enroll?: boolean
  /** The enrolment's own lesson may be watched. */
  is_watch_live?: boolean
  start_course_time?: string
  end_course_time?: string
  /** Days between two lessons. */
  unlock_interval_time?: number
  /** The time of day at which each unlocks. */
  unlock_time?: string
}

export interface EnrolmentDetail extends Pick<CourseMaterials, 'manager_entity_image'> {
  live_column?: (CourseMaterials & { pharmacy_id?: Id }) | null
  live_column_period?: EnrollingPeriod | null
}
