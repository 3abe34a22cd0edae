import type { Fen } from '@/utils/money'
import type { Id } from './common'

/** A pharmacy teaches in columns. A column runs in camp periods, and each period has its lessons. */
export interface CourseColumn {
  id: Id
  title?: string
}

export interface CampPeriod {
  id: Id
  name?: string
  /** The period is still enrolling, and so may have no lessons yet. */
  enroll_mode?: boolean
  /** The lesson that carries the enrolment; an id of zeros means none. */
  enroll_live_id?: Id
  enroll_live_name?: string
  enroll_live_cover?: string
  start_enroll_time?: string
  end_enroll_time?: string
  cover?: string
}

/** Names a camp period in the path of a request. */
export interface PeriodParams {
  pharmacy_id: Id
  column_id: Id
  id: Id
}

export interface PeriodLesson {
  id: Id
  /** For a lesson that is a live: the id that opens the viewer. */
  bind_id?: Id
  name?: string
  cover?: string
  /** Local time, worded for display. */
  unlock_time?: string
  /** Seconds. */
  duration?: number
  /** Who streams it: "volc", "tencentcloud" or "vzan". */
  live_type?: string
  /** A display text, such as "进行中", "下一课" or "已结束". */
  live_status?: string
  /** The web address of a "vzan" lesson. */
  mini_qrcode?: string
  live_sort?: number
  end_time?: string
  live_end_time?: string
}

/** A lesson of a camp period that the user is a trainee of. */
export interface EnrolledLesson {
  live_id: Id
  /** The employee who shared it. */
  sharer_id?: Id
  live_name?: string
  live_cover?: string
  live_status?: string
  /** Seconds. */
  live_duration?: number
  column_name?: string
  period_id?: Id
  period_name?: string
  start_time?: string
  end_time?: string
  unlock_time?: string
}

export interface NewTraineeCounts {
  day_count?: number
  yesterday_count?: number
  week_count?: number
  month_count?: number
}

/** What a period's dealer pays for a passed quiz. */
export interface PeriodRedPacketRule {
  manager_id?: Id
  name?: string
  team_name?: string
  red_packet_type?: string
  red_packet_amount?: Fen
  /** Shown in place of the amount. */
  reason?: string
  enable_red_packet?: boolean
  /** The user is that dealer, and may change the rule. */
  is_manager_one?: boolean
}

/** The start and end of class of a shared lesson, such as "2025-03-01T09:30:00+08:00". */
export interface ClassWindow {
  start_time: string
  end_time: string
}

/** The server has three spellings for it, and may give bare times of day. */
export type SavedClassWindow = Partial<ClassWindow & Record<'StartTime' | 'startTime' | 'EndTime' | 'endTime', string>>

/** A link, bare or in a record. */
export type DocumentLink = string | { link?: string; url?: string }
