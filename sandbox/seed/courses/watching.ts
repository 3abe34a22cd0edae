import type { CourseRedPacketRecord } from '@/api/types/withdrawal'
import { asNumber, sameId } from '@/utils/loose'
import { defineTable } from '../../core/state'
import { accounts } from '../account/users'
import { daysAgo, now } from '../time'
import { RoomLessonId } from './recordings'

/** What the server knows of one user and one lesson. It begins with the first progress report or answer. */
export interface WatchRecord {
  id: number
  user_id: number
  lesson_id: number
  /** The position, in seconds. */
  progress: number
  /** Seconds. */
  watch_time: number
  /** The video has been played to its last seconds. */
  finished: boolean
  /** The times of the first and the latest report. */
  in_time: string
  out_time: string
  /** How often the quiz was submitted. */
  attempts: number
  /** Every answer of an attempt was right. */
  passed: boolean
}

/** A red packet won in a lesson's quiz. */
export interface Reward extends Required<Pick<CourseRedPacketRecord, 'status' | 'submit_time'>> {
  id: number
  user_id: number
  lesson_id: number
  /** Fen. */
  amount: number
}

const untouched = () => ({
  progress: 0,
  watch_time: 0,
  finished: false,
  attempts: 0,
  passed: false,
  in_time: now(),
  out_time: now(),
})

export const watchRecords = defineTable((): WatchRecord[] => [
  {
    ...untouched(),
    id: 1,
    user_id: accounts.customer.id,
    lesson_id: RoomLessonId.restReminder,
    progress: 5,
    watch_time: 1795,
    in_time: daysAgo(1.03),
    out_time: daysAgo(1),
  },
])

export const rewards = defineTable((): Reward[] => [
  { id: 1, user_id: accounts.wechatOnly.id, lesson_id: 11, amount: 188, status: 'pending', submit_time: daysAgo(2) },
])

const belongsTo = (userId: unknown, lessonId: unknown) => (row: Pick<WatchRecord, 'user_id' | 'lesson_id'>) =>
  sameId(row.user_id, userId) && sameId(row.lesson_id, lessonId)

export const findWatchRecord = (userId: unknown, lessonId: unknown) =>
  watchRecords().rows.find(belongsTo(userId, lessonId))

export const openWatchRecord = (user_id: number, lessonId: unknown) =>
  findWatchRecord(user_id, lessonId) ??
  watchRecords().insert({ ...untouched(), user_id, lesson_id: asNumber(lessonId) })

export const rewardsOf = (userId: unknown, lessonId: unknown) => rewards().rows.filter(belongsTo(userId, lessonId))
