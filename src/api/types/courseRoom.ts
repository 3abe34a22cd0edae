import type { Fen } from '@/utils/money'
import type { Id } from './common'

/** A lesson or a live, as a member of a camp period sees it. The period is "" when there is none. */
export interface WatchedCourse {
  id: Id
  period_id?: Id
}

/** A recorded lesson. */
export interface CourseVideoRecord {
  id?: Id
  title?: string
  play_url?: string
  /** "video", or "fake_live" for a recording that is shown like a broadcast. */
  topic_type?: string
  /** It has a quiz. */
  enable_answer?: boolean
  /** The user has received its reward. */
  is_receive?: boolean
  /** Playback stops every 30 minutes until the user asks for more. */
  enabled_afk_restriction?: boolean
  answer_rule?: string
  /** Seconds. */
  duration?: number
  speaker?: string
  /** Pictures by position: 1 is the speaker's qualification, 3 and 4 are the advertising approval. */
  qualifications?: string[] | null
  tv_name?: string
  product_approval_number?: string
}

/** In seconds. */
export interface WatchProgress {
  progress?: number
  watch_time?: number
}

export interface CourseQuizQuestion {
  id: Id
  type?: string
  title?: string
  options?: string[]
  /** The right options; sent to staff only. */
  answers?: string[] | null
}

export interface CourseQuizDetail {
  /** The user still has an attempt. */
  enable?: boolean
  /** The minutes to watch before answering. */
  watch_time?: number
  question?: CourseQuizQuestion[] | null
}

export interface CourseAnswers {
  live_id: Id
  answers: { type?: string; question_id: Id; answer: string[] }[]
  watch_time: number
  period_id: Id | null
  /** The quiz of an enrolment course earns no red packet. */
  close_red_packet?: true
}

export interface CourseAnswerResult {
  right_num?: number
  total_num?: number
  question_reply?: { question_id: Id; is_right?: boolean; answer?: string[] }[] | null
  amount?: Fen
  /** 0 is a cash red packet. */
  prize_type?: number
  red_packet_id?: Id
  remain_answer_num?: number
  /** Shown in place of the reward. */
  no_red_packet_reason?: string
}
