/*
 * Lists columns, periods and lessons, counts new participants of a period and keeps its red packet
 * rule. Most handlers check that the caller is staff of the given pharmacy and then filter seeded
 * tables by id. The student's own list instead starts from the user's trainee rows and follows
 * them to lessons, periods and columns. The red packet handlers read and change the rule object
 * that answering a lesson's questions also consults.
 */
import type { EnrolledLesson } from '@/api/types/course'
import { asNumber, isTrue, sameId } from '@/utils/loose'
import { forbidden, requireStaffOf } from '../../core/access'
import { paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { signUps } from '../../seed/courses/audience'
import { columns, columnsOf, lessons, periods } from '../../seed/courses/courses'
import { redPacketRuleOf } from '../../seed/courses/redPacketRules'
import { liveLessonRecord, liveLessons } from '../../seed/live/liveLessons'
import { beijingDate } from '../../seed/time'
import { colleagues } from '../../seed/trainees/colleagues'
import { students } from '../../seed/trainees/students'
import { accounts, type User } from '../../seed/account/users'
import { listedLives } from '../live/liveCentre'

on('getColumnPeriod', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  return paged(columnsOf(params.pharmacy_id), params)
})

on('getCampPeriod', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  return periods().rows.filter(({ column_id }) => sameId(column_id, params.column_id))
})

on('getBindCampPeriod', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  const isOfPeriod = ({ period_id }: { period_id: number }) => sameId(period_id, params.id)
  return isTrue(params.is_live)
    ? liveLessons().rows.filter(isOfPeriod).map(liveLessonRecord)
    : lessons().rows.filter(isOfPeriod)
})

/**
 * A user without trainee rows gets an empty list. The sharer_id handed out is the trainee's own
 * service_id, so a lesson opened from here names the employee the trainee already has.
 */
const enrolledLessons = (user: User) =>
  students()
    .rows.filter(({ user_id }) => user_id === user.id)
    .flatMap(({ column_id, period_id, service_id }) =>
      lessons()
        .rows.filter((lesson) => lesson.period_id === period_id && lesson.live_status === '进行中')
        .filter((lesson) => lesson.live_type === 'volc')
        .map(({ id, name, cover, live_status, duration, unlock_time }): EnrolledLesson => ({
          live_id: id,
          live_name: name,
          live_cover: cover,
          live_status,
          live_duration: duration,
          unlock_time,
          sharer_id: service_id,
          period_id,
          period_name: periods().get(period_id).name,
          column_name: columns().get(column_id).title,
        })),
    )

on('appStudentLiveList', ({ params, user }) => (isTrue(params.is_live) ? listedLives(params) : enrolledLessons(user)))

on('statisticsNewCampParticipants', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  const ofPeriod = ({ period_id }: { period_id?: number }) => sameId(period_id, params.id)
  // A sign-up with a reason is a failed one and must not count as an arrival.
  const guests = signUps().rows.filter((row) => ofPeriod(row) && row.guest && !row.reason)
  const arrivals = [
    ...students()
      .rows.filter(ofPeriod)
      .map(({ first_enter_time }) => Date.parse(first_enter_time)),
    ...guests.map(({ enroll_time }) => Date.parse(enroll_time)),
  ]
  // Days start at midnight in Beijing, whatever the zone of the machine. A date that cannot be
  // parsed becomes NaN, fails the comparison and is not counted.
  const since = (day: string) => arrivals.filter((time) => time >= Date.parse(`${day}T00:00:00+08:00`)).length
  const today = beijingDate(0)
  // Turns Sunday-first weekdays into days since Monday: Monday 1 gives 0, Wednesday 3 gives 2 and
  // Sunday 0 gives 6. A bare date is parsed as UTC midnight, so getUTCDay is needed to get the
  // weekday of that same date.
  const daysSinceMonday = (new Date(today).getUTCDay() + 6) % 7
  // Each count runs from its first day up to now, so yesterday is what remains after taking off
  // today: 9 since yesterday and 4 since today leave 5. The month starts at the first eight
  // characters of today, such as "2024-05-", followed by "01".
  return {
    day_count: since(today),
    yesterday_count: since(beijingDate(-1)) - since(today),
    week_count: since(beijingDate(-daysSinceMonday)),
    month_count: since(`${today.slice(0, 8)}01`),
  }
})

const DEALER = accounts.manager

on('getPeriodManagerRedPacket', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  const { enable, amount } = redPacketRuleOf(params.id)
  return {
    manager_id: DEALER.id,
    name: DEALER.name,
    team_name: colleagues().get(DEALER.id).team,
    is_manager_one: user.id === DEALER.id,
    enable_red_packet: enable,
    ...(enable ? { red_packet_type: '固定金额', red_packet_amount: amount } : { reason: '未设置' }),
  }
})

on('changePeriodManagerRedPacket', ({ params, user }) => {
  // Other staff may read the rule through the handler above, but only this one account may change
  // it.
  if (user.id !== DEALER.id) forbidden()
  // Amounts are in fen: 20000 is 200 yuan and still passes, 20001 is refused.
  if (asNumber(params.amount) > 20_000) refuse('单个红包最多200元')
  Object.assign(redPacketRuleOf(params.id), { enable: params.enable, amount: asNumber(params.amount) })
})
