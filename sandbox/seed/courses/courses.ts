/*
 * Seeds the course catalogue as three linked tables: a column has periods, and a period has
 * lessons. Lessons are written as compact tuples and expanded into full rows, with a small
 * override map for those that are not ordinary broadcasts. Dates are relative to today, so the mix
 * of ended, running and coming lessons stays the same whenever the tables are built. The helpers
 * at the end look up columns and offer lessons as choices for a control.
 */
import type { CourseColumn, PeriodLesson } from '@/api/types/course'
import type { EnrollingPeriod } from '@/api/types/enrolment'
import { sameId } from '@/utils/loose'
import { oneOf, startingWith } from '../../core/controls'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { motif, type CoverLook } from '../../media/shopDrawings'
import { PharmacyId } from '../pharmacy/pharmacies'
import { beijingDate, daysAgo, morningDate } from '../time'
import { ROOM_PERIOD_ID, RoomLessonId } from './recordings'

export const columns = defineTable((): (CourseColumn & { pharmacy_id: number })[] => [
  { id: 1, pharmacy_id: PharmacyId.live, title: '慢病调养课堂' },
  { id: 2, pharmacy_id: PharmacyId.live, title: '四季养生讲堂' },
  { id: 3, pharmacy_id: PharmacyId.live, title: '家庭安全用药' },
])

/**
 * Shared by the period row, its lessons, the sign-ups and the red packet rules, so they all follow
 * a change made here.
 */
export const ENROLLING_PERIOD_ID = 103

/** The lessons of that period: the one that carries the enrolment, and one of each unusual kind. */
export const LessonId = { opening: 15, preShare: 16, vzan: 17, unknownType: 18 } as const

/**
 * Enrolment opens twelve days back and closes seven days ahead. A negative argument to `daysAgo`
 * lies in the future, so `daysAgo(-21)` ends the course in 21 days. The literal 201 has to equal
 * `ROOM_PERIOD_ID`, or the room lessons lose their period.
 */
export const periods = defineTable((): (EnrollingPeriod & { column_id: number })[] => [
  { id: 101, column_id: 1, name: '第 8 期', enroll_mode: false },
  { id: 102, column_id: 1, name: '第 9 期', enroll_mode: false },
  {
    id: ENROLLING_PERIOD_ID,
    column_id: 1,
    name: '第 10 期（招生中）',
    enroll_mode: true,
    enroll_status: '进行中',
    enroll_name: '21 天稳血压训练营',
    enroll_live_id: LessonId.opening,
    enroll_live_name: '21 天稳血压训练营',
    enroll_live_cover: picture('cover', motif('HeartPulse', 22, '稳住血压')),
    start_enroll_time: `${beijingDate(-12)}T09:00:00+08:00`,
    end_enroll_time: `${beijingDate(7)}T21:00:00+08:00`,
    start_course_time: daysAgo(0),
    end_course_time: daysAgo(-21),
    unlock_interval_time: 3,
    unlock_time: '08:00',
  },
  { id: 201, column_id: 2, name: '冬藏班', enroll_mode: false },
])

/**
 * `inDays` counts from today, negative for the past, and has to agree with the hand-written
 * `status`. Everything after the status is passed to `motif` to draw the cover. Lessons 11 and 12
 * are also referred to by number in the guest visits, so they need to keep their ids and stay
 * unlocked.
 */
type Row = [id: number, period: number, name: string, inDays: number, minutes: number, status: string, ...CoverLook]

// prettier-ignore
const LESSONS: Row[] = [
  [11, 101, '高血压的家庭监测与用药', -2, 45, '已结束', 'HeartPulse', 205, '管好血压'],
  [12, 101, '血糖高的人，一日三餐怎么吃', 0, 65, '进行中', 'Salad', 145, '科学控糖'],
  [13, 101, '看懂血脂化验单', 2, 40, '下一课', 'ClipboardList', 28, '读懂血脂'],
  [14, 102, '慢病用药的五个误区', 9, 50, '下一课', 'Pill', 8, '用药误区'],
  [LessonId.opening, ENROLLING_PERIOD_ID, '开营课：读懂您的血压', 0, 30, '进行中', 'HeartPulse', 205, '读懂血压'],
  [LessonId.preShare, ENROLLING_PERIOD_ID, '限盐的十个小窍门', 3, 35, '预分享', 'Soup', 158, '吃得清淡'],
  [LessonId.vzan, ENROLLING_PERIOD_ID, '名医连线答疑', 0, 90, '进行中', 'Stethoscope', 225, '名医答疑'],
  [LessonId.unknownType, ENROLLING_PERIOD_ID, '音频课：睡前放松', 0, 15, '进行中', 'Moon', 255, '睡前放松'],
  [21, 201, '冬季进补，先辨体质', 0, 60, '进行中', 'Soup', 18, '冬季进补'],
  [22, 201, '睡得好，从泡脚开始', 3, 35, '下一课', 'Moon', 255, '泡脚助眠'],
  [RoomLessonId.video, ROOM_PERIOD_ID, '天冷血压高，在家怎么量', -1, 18, '已结束', 'HeartPulse', 205, '在家量压'],
  [RoomLessonId.fakeLive, ROOM_PERIOD_ID, '药师面对面：冬季护心', -2, 35, '已结束', 'Heart', 8, '冬季护心'],
  [RoomLessonId.restReminder, ROOM_PERIOD_ID, '跟着药师学养生', -3, 30, '已结束', 'Leaf', 130, '四季养生'],
  [RoomLessonId.science, ROOM_PERIOD_ID, '认识高血压', -4, 25, '已结束', 'Activity', 190, '认识血压'],
  [RoomLessonId.legacy, ROOM_PERIOD_ID, '降压药的正确吃法', -5, 20, '已结束', 'Pill', 158, '正确服药'],
]

/**
 * Spread last over the finished lesson, so these values replace the default `live_type` of `volc`.
 */
const UNUSUAL: Record<number, Partial<PeriodLesson>> = {
  [LessonId.vzan]: { live_type: 'vzan', mini_qrcode: 'https://live.partner.invalid/room?id=88&from=qihe' },
  [LessonId.unknownType]: { live_type: 'audio' },
}

export const lessons = defineTable(() =>
  LESSONS.map(([id, period_id, name, inDays, minutes, live_status, ...look]): PeriodLesson & { period_id: number } => ({
    id,
    period_id,
    name,
    cover: picture('cover', motif(...look)),
    unlock_time: `${morningDate(inDays)} 08:00`,
    duration: minutes * 60,
    live_type: 'volc',
    live_status,
    live_sort: id,
    ...UNUSUAL[id],
  })),
)

export const columnsOf = (pharmacyId: unknown) => columns().rows.filter((row) => sameId(row.pharmacy_id, pharmacyId))

/**
 * Goes through the period, since a lesson knows its `period_id` but not its column.
 */
export const columnOfPeriod = (periodId: unknown) => columns().get(periods().get(periodId).column_id)

/**
 * The choices are read inside the callback, so they come from the table as it is when the callback
 * runs.
 */
export const aLesson = (first: number) =>
  oneOf('Lesson', () =>
    startingWith(
      first,
      lessons().rows.map(({ id, name }) => [Number(id), name ?? '']),
    ),
  )
