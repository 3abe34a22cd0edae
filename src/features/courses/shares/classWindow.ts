import dayjs from 'dayjs'
import type { Id } from '@/api/types/common'
import type { ClassWindow, PeriodLesson, SavedClassWindow } from '@/api/types/course'
import { apiRequest } from '@/common/request'
import { parseServerTime } from '@/utils/date'
import { asText, firstText } from '@/utils/loose'

/** The start and end of class as the dialog holds them: days as "2025-03-01" and times as "09:30". */
export interface WindowDraft {
  startDate: string
  startTime: string
  endDate: string
  endTime: string
}

const DAY = 'YYYY-MM-DD'
const CLOCK = /^\d\d:\d\d$/
const DATE_TIME = /^(\d{4})-(\d\d?)-(\d\d?)(?:[T ](\d\d?):(\d\d?))?/

export const END_OF_DAY = '23:59'

const pad = (part = '0') => part.padStart(2, '0')

/** The day and the time as written, whatever zone follows them. */
function readDateTime(value: unknown) {
  const [, year, month, day, hour, minute] = DATE_TIME.exec(asText(value).trim()) ?? []
  return year ? { date: `${year}-${pad(month)}-${pad(day)}`, time: `${pad(hour)}:${pad(minute)}` } : undefined
}

/** "HH:mm" of a date-time or of a time of day; any other text stays as it is. */
export function clockOf(value: unknown) {
  const text = asText(value).trim()
  const [hour, minute] = text.split(':')
  const bare = minute === undefined ? '' : `${pad(hour)}:${pad(minute)}`
  return /T(\d\d:\d\d)/.exec(text)?.[1] ?? readDateTime(text)?.time ?? (CLOCK.test(bare) ? bare : text)
}

/** The times of day that were last saved for a period; "" where there is none. */
export async function fetchSavedTimes(pharmacy_id: Id, period_id: Id) {
  const answer = await apiRequest('getLiveSendTime', { period_id, pharmacy_id })
  const saved = answer.data ?? (answer as SavedClassWindow)
  return {
    start: clockOf(firstText(saved.start_time, saved.StartTime, saved.startTime)),
    end: clockOf(firstText(saved.end_time, saved.EndTime, saved.endTime)),
  }
}

/**
 * The lesson gives the days, but a lesson that has been running for some days ends today at the earliest. It also gives
 * the times, unless the period has saved ones.
 */
export function draftWindow(lesson: PeriodLesson, saved?: { start: string; end: string }): WindowDraft {
  const today = dayjs().format(DAY)
  const start = readDateTime(lesson.unlock_time) ?? { date: today, time: '09:00' }
  const endsAt = parseServerTime(lesson.end_time || lesson.live_end_time)
  const end = endsAt === undefined ? undefined : dayjs(endsAt)
  const lastDay = end?.format(DAY) ?? start.date
  const savedOr = (time = '', fallback: string) => (CLOCK.test(time) ? time : fallback)
  return {
    startDate: start.date,
    startTime: savedOr(saved?.start, start.time),
    endDate: lastDay < today ? today : lastDay,
    endTime: savedOr(saved?.end, end?.format('HH:mm') ?? END_OF_DAY),
  }
}

/** The server reads every window in Beijing time. */
export const toClassWindow = ({ startDate, startTime, endDate, endTime }: WindowDraft): ClassWindow => ({
  start_time: `${startDate}T${startTime}:00+08:00`,
  end_time: `${endDate}T${endTime}:00+08:00`,
})

export function windowProblem(draft: WindowDraft) {
  if (!draft.startDate || !draft.startTime) return '请选择开课时间'
  if (!draft.endDate || !draft.endTime) return '请选择结束时间'
  const { start_time, end_time } = toClassWindow(draft)
  return end_time > start_time ? '' : '结束时间必须晚于开课时间'
}

function shifted(time: string, byMinutes: number) {
  const minutes = Number(time.slice(0, 2)) * 60 + Number(time.slice(3)) + byMinutes
  const withinDay = Math.min(Math.max(minutes, 0), 24 * 60 - 1)
  return `${pad(String(Math.floor(withinDay / 60)))}:${pad(String(withinDay % 60))}`
}

/** On a single day, the pickers keep the two times a minute apart. */
export const pickerLimits = ({ startDate, startTime, endDate, endTime }: WindowDraft) =>
  startDate === endDate ? { latestStart: shifted(endTime, -1), earliestEnd: shifted(startTime, 1) } : {}
