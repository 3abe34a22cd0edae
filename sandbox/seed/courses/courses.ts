import type { CourseColumn, PeriodLesson } from '@/api/types/course'
import type { EnrollingPeriod } from '@/api/types/enrolment'
import { sameId } from '@/utils/loose'
import { oneOf, startingWith } from '../../core/controls'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { PharmacyId } from '../pharmacy/pharmacies'
import { beijingDate, daysAgo } from '../time'
import { ROOM_PERIOD_ID, RoomLessonId } from './recordings'

export const columns = defineTable((): (CourseColumn & { pharmacy_id: number })[] => [
  { id: 1, pharmacy_id: PharmacyId.live, title: '慢病调养课堂' },
  { id: 2, pharmacy_id: PharmacyId.live, title: '四季养生讲堂' },
  { id: 3, pharmacy_id: PharmacyId.live, title: '家庭安全用药' },
])

export const ENROLLING_PERIOD_ID = 103

/** The lessons of that period: the one that carries the enrolment, and one of each unusual kind. */
export const LessonId = { opening: 15, preShare: 16, vzan: 17, unknownType: 18 } as const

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
    enroll_live_cover: picture('cover', '21 天稳血压训练营'),
    start_enroll_time: `${beijingDate(-12)}T09:00:00+08:00`,
    end_enroll_time: `${beijingDate(7)}T21:00:00+08:00`,
    start_course_time: daysAgo(0),
    end_course_time: daysAgo(-21),
    unlock_interval_time: 3,
    unlock_time: '08:00',
  },
  { id: 201, column_id: 2, name: '冬藏班', enroll_mode: false },
])

const LESSONS: [id: number, period: number, name: string, inDays: number, minutes: number, status: string][] = [
  [11, 101, '高血压的家庭监测与用药', -2, 45, '已结束'],
  [12, 101, '血糖高的人，一日三餐怎么吃', 0, 65, '进行中'],
  [13, 101, '看懂血脂化验单', 2, 40, '下一课'],
  [14, 102, '慢病用药的五个误区', 9, 50, '下一课'],
  [LessonId.opening, ENROLLING_PERIOD_ID, '开营课：读懂您的血压', 0, 30, '进行中'],
  [LessonId.preShare, ENROLLING_PERIOD_ID, '限盐的十个小窍门', 3, 35, '预分享'],
  [LessonId.vzan, ENROLLING_PERIOD_ID, '名医连线答疑', 0, 90, '进行中'],
  [LessonId.unknownType, ENROLLING_PERIOD_ID, '音频课：睡前放松', 0, 15, '进行中'],
  [21, 201, '冬季进补，先辨体质', 0, 60, '进行中'],
  [22, 201, '睡得好，从泡脚开始', 3, 35, '下一课'],
  [RoomLessonId.video, ROOM_PERIOD_ID, '天冷血压高，在家怎么量', -1, 1.25, '已结束'],
  [RoomLessonId.fakeLive, ROOM_PERIOD_ID, '药师面对面：冬季护心', -2, 1.25, '已结束'],
  [RoomLessonId.restReminder, ROOM_PERIOD_ID, '跟着药师学养生', -3, 1.25, '已结束'],
  [RoomLessonId.science, ROOM_PERIOD_ID, '认识高血压', -4, 1.25, '已结束'],
  [RoomLessonId.legacy, ROOM_PERIOD_ID, '降压药的正确吃法', -5, 1.25, '已结束'],
]

const UNUSUAL: Record<number, Partial<PeriodLesson>> = {
  [LessonId.vzan]: { live_type: 'vzan', mini_qrcode: 'https://live.partner.invalid/room?id=88&from=qihe' },
  [LessonId.unknownType]: { live_type: 'audio' },
}

export const lessons = defineTable(() =>
  LESSONS.map(([id, period_id, name, inDays, minutes, live_status]): PeriodLesson & { period_id: number } => ({
    id,
    period_id,
    name,
    cover: picture('cover', name),
    unlock_time: `${beijingDate(inDays)} 08:00`,
    duration: minutes * 60,
    live_type: 'volc',
    live_status,
    live_sort: id,
    ...UNUSUAL[id],
  })),
)

export const columnsOf = (pharmacyId: unknown) => columns().rows.filter((row) => sameId(row.pharmacy_id, pharmacyId))

export const columnOfPeriod = (periodId: unknown) => columns().get(periods().get(periodId).column_id)

export const aLesson = (first: number) =>
  oneOf('Lesson', () =>
    startingWith(
      first,
      lessons().rows.map(({ id, name }) => [Number(id), name ?? '']),
    ),
  )
