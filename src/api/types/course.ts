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
}
