/*
 * Builds a trainee's viewing history and its totals. Visits come from three sources: reports for
 * an account, statistics for a guest, and invented visits to lessons that are no longer listed.
 * `visitsOf` merges them, sorts them and adds the column and period names; `watchTotalsOf` sums
 * that same list, so the totals agree with the rows shown.
 */
import type { ClassHistoryRecord } from '@/api/types/student'
import { sameId } from '@/utils/loose'
import { defineState } from '../../core/state'
import { guestVisits } from '../courses/audience'
import { columns, lessons, periods } from '../courses/courses'
import { rewardsOf, watchRecords } from '../courses/watching'
import { sum } from '../orders/orderPricing'
import { daysAgo, minutesAgo, now } from '../time'
import { StudentId, students, type Student } from './students'

type Visit = Required<Omit<ClassHistoryRecord, 'column_name' | 'period_name'>> & Pick<Student, 'period_id'>

const EARLIER_LESSONS = [
  '开营第一课',
  '在家怎样量血压',
  '少盐也能吃得香',
  '常用药怎么存放',
  '适合中老年人的运动',
  '药师答疑',
]
const DAY_MINUTES = 24 * 60

/**
 * Invents the visit from the trainee's id and its index, so a repeated call differs only in its
 * times. For trainee 301 at index 0, the watch time is 540 + (146587 % 3300) = 1927 seconds, which
 * is over 1500 and so earns one packet of 88.
 */
function earlierVisit({ id, period_id }: Student, at: number): Visit {
  const watch_time = 540 + (((id + at) * 487) % 3300)
  // At least a day back, and 1013 minutes further for each index. The longest visit lasts about 64
  // minutes, so one trainee's visits never overlap.
  const left = DAY_MINUTES + at * 1013 + (id % 60)
  const red_packet_count = watch_time > 1500 ? 1 : 0
  return {
    period_id,
    live_title: EARLIER_LESSONS[(id + at) % EARLIER_LESSONS.length] ?? '',
    watch_time,
    red_packet_count,
    red_packet_amount: red_packet_count * (88 + at * 10),
    in_time: minutesAgo(left + watch_time / 60),
    out_time: minutesAgo(left),
  }
}

/** Visits to lessons that are no longer listed, by trainee. One trainee has enough for a second page. */
const earlierVisits = defineState(() => {
  // Comparing the times as text works because both are UTC ISO strings of the same form. Trainees
  // with neither account nor nickname get no earlier visits.
  const oldHands = students().rows.filter((row) => row.first_enter_time < daysAgo(7) && (row.guest || row.user_id))
  // Between one and four visits, except for the trainee with twelve: 301 % 4 is 1, which gives
  // two.
  const count = ({ id }: Student) => (id === StudentId.unlinked ? 12 : (id % 4) + 1)
  return new Map(oldHands.map((row) => [row.id, Array.from({ length: count(row) }, (_, at) => earlierVisit(row, at))]))
})

/** What the course rooms have reported of the trainee's account. */
const reportedVisits = ({ user_id }: Student) =>
  watchRecords()
    .rows.filter((record) => record.user_id === user_id)
    .map((record) => ({ ...record, won: rewardsOf(user_id, record.lesson_id).map(({ amount }) => amount) }))

/** What the lesson statistics count for a trainee without an account. */
const countedVisits = ({ guest }: Student) =>
  guestVisits()
    .rows.filter((visit) => visit.guest === guest)
    .map(({ lesson_id, in_time = now(), watch_time = 0, redpacket_amount }) => ({
      lesson_id,
      in_time,
      watch_time,
      won: redpacket_amount ? [redpacket_amount] : [],
      out_time: new Date(Date.parse(in_time) + watch_time * 1000).toISOString(),
    }))

function lessonVisits(student: Student) {
  return [...reportedVisits(student), ...countedVisits(student)].flatMap((visit): Visit[] => {
    const { lesson_id, watch_time, in_time, out_time, won } = visit
    const lesson = lessons().find(lesson_id)
    // Reports belong to an account, not to a trainee row. The customer has a row in each of two
    // columns, and without this check both rows would show the visits to both.
    if (!lesson || !sameId(periods().find(lesson.period_id)?.column_id, student.column_id)) return []
    const packets = { red_packet_count: won.length, red_packet_amount: sum(won) }
    return [{ period_id: lesson.period_id, live_title: lesson.name ?? '', watch_time, in_time, out_time, ...packets }]
  })
}

/** Newest first. */
export const visitsOf = (student: Student) =>
  [...lessonVisits(student), ...(earlierVisits().get(student.id) ?? [])]
    .sort((a, b) => b.in_time.localeCompare(a.in_time))
    .map(({ period_id, ...visit }) => ({
      ...visit,
      column_name: columns().get(student.column_id).title,
      period_name: periods().find(period_id)?.name,
    }))

export function watchTotalsOf(student: Student) {
  const visits = visitsOf(student)
  const total = (field: 'watch_time' | 'red_packet_amount' | 'red_packet_count') =>
    sum(visits.map((visit) => visit[field]))
  // Relies on `visitsOf` putting the newest first; the latest time is undefined for a trainee who
  // has no visits.
  return {
    latest_enter_time: visits[0]?.in_time,
    watch_time: total('watch_time'),
    red_packet_amount: total('red_packet_amount'),
    red_packet_num: total('red_packet_count'),
  }
}
