import type { Fen } from '@/utils/money'
import type { Id, PageParams } from './common'

export interface LessonFigures {
  /** The camp period's name. */
  pname?: string
  title?: string
  live_status?: string
  wz_topic_id?: Id
  live_time?: string
  /** Seconds. */
  live_duration?: number
  attended_count?: number
  /** Those who are watching a live now. */
  online_count?: Id
  completed_count?: number
  answer_user_count?: number
  answer_user_right_count?: number
  answer_redpacket_count?: number
  answer_redpacket_amount?: Fen
  award_redpacket_amount?: Fen
}

export interface ParticipantParams extends PageParams {
  pharmacy_id: Id
  /** The lesson. */
  id: Id
  period_id?: Id
  search?: string
  /** Earliest arrival first. */
  is_asc?: boolean
  complete?: boolean
  /** Only those who passed the quiz. */
  answer?: boolean
  get_redpacket?: boolean
}

export interface Participant {
  wechat_user_id?: Id
  avatar?: string
  nickname?: string
  phone?: string
  in_time?: string
  /** Seconds. */
  watch_time?: number
  answer_num?: number
  right_num?: number
  complete?: boolean
  redpacket_amount?: Fen
}

/** `id` is the camp period. Both times are empty for all time. */
export interface SignUpCountParams {
  pharmacy_id: Id
  id: Id
  start_time: string
  end_time: string
}

export interface SignUpCounts {
  success_count?: number
  failure_count?: number
  manager_one_count?: number
  manager_two_count?: number
  customer_service_count?: number
}

export interface SignUpRecord {
  wechat_user_id?: Id
  avatar?: string
  nick_name?: string
  phone?: string
  sharer?: string
  team_name?: string
  enroll_time?: string
  /** "success", or anything else with a `reason`. */
  result_type?: string
  reason?: string
}
