export interface VideoProgressEntry {
  /** Playback position in seconds. */
  progress: number
  /** Accumulated watch time in seconds. */
  watchTime: number
  periodId: string
  updateTime: number
}

export interface ErrorReportMark {
  /** The phone's local date, "YYYY-MM-DD". */
  reportDate: string
  reportTime: number
}
