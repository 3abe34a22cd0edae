/*
 * Reports on the audience of a lesson or live and on the sign-ups of a period. Watch records,
 * guest visits and live viewers are brought into one viewer shape, from which both the totals and
 * the participant lists are drawn. The lists share one function that checks the staff member,
 * filters, sorts and pages. Sign-up figures come from a separate table, in which a reason marks a
 * failure.
 */
import type { Participant, ParticipantParams } from '@/api/types/courseStatistics'
import { asNumber, isPresent, isTrue, sameId } from '@/utils/loose'
import { maskPhone } from '@/utils/phone'
import { requireStaffOf } from '../../core/access'
import { paged } from '../../core/answers'
import { on, type RestRequest } from '../../core/rest'
import { matches } from '../../core/search'
import { accounts, users } from '../../seed/account/users'
import { guestVisits, signUps, type SignUp } from '../../seed/courses/audience'
import { lessons } from '../../seed/courses/courses'
import { recordingOf } from '../../seed/courses/recordings'
import { rewardsOf, watchRecords, type WatchRecord } from '../../seed/courses/watching'
import { liveLessonRecord, liveLessons, liveViewersOf } from '../../seed/live/liveLessons'
import { sum } from '../../seed/orders/orderPricing'
import { readBeijingClock } from '../../seed/time'
import { colleagues } from '../../seed/trainees/colleagues'
import { students, wechatOf } from '../../seed/trainees/students'

/**
 * The repeat flag marks a user with more than one trainee row and feeds the list of repeat users.
 */
type Viewer = Participant & { repeat?: boolean }

/**
 * Single right answers are not recorded, so right_num is all or nothing: with 3 questions it is 3
 * after a pass and 0 otherwise. Without an attempt both answer fields are absent, which keeps the
 * viewer out of the answer counts.
 */
function reportedViewer({ user_id, lesson_id, in_time, watch_time, finished, attempts, passed }: WatchRecord): Viewer {
  const answer_num = recordingOf(lesson_id).questions.length
  return {
    ...wechatOf({ user_id }),
    in_time,
    watch_time,
    complete: finished,
    phone: maskPhone(users().get(user_id).phone ?? ''),
    ...(attempts > 0 && { answer_num, right_num: passed ? answer_num : 0 }),
    redpacket_amount: sum(rewardsOf(user_id, lesson_id).map(({ amount }) => amount)),
    repeat: students().rows.filter((row) => row.user_id === user_id).length > 1,
  }
}

/** Those whom the course rooms have reported, and the seeded crowd. */
function viewersOf(lessonId: unknown): Viewer[] {
  // One id may mean a live or a lesson. Lives are tried first and bring their own viewers.
  const live = liveLessons().find(lessonId)
  if (live) return liveViewersOf(live)

  const ofLesson = (row: { lesson_id: number }) => sameId(row.lesson_id, lessonId)
  const guests = guestVisits().rows.filter(ofLesson)
  return [
    ...watchRecords().rows.filter(ofLesson).map(reportedViewer),
    ...guests.map((visit) => ({ ...visit, ...wechatOf(visit) })),
  ]
}

/**
 * The first test is needed because viewers who never answered have both numbers undefined, and
 * these would compare as equal.
 */
const hasPassed = ({ answer_num, right_num }: Viewer) => Boolean(answer_num) && right_num === answer_num

on('getPeriodSata', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  const live = liveLessons().find(params.live_id)
  // liveLessonRecord gives a live the same fields as a lesson, so the rest of the handler need not
  // tell them apart.
  const { id, name, live_status, unlock_time, duration } = live ? liveLessonRecord(live) : lessons().get(params.live_id)
  const viewers = viewersOf(id)
  // Counts by truthiness, so a missing or zero red packet amount is left out.
  const count = (test: (viewer: Viewer) => unknown) => viewers.filter(test).length
  return {
    title: name,
    live_status,
    wz_topic_id: id,
    live_time: unlock_time,
    live_duration: duration,
    attended_count: viewers.length,
    completed_count: count(({ complete }) => complete),
    answer_user_count: count(({ answer_num }) => answer_num),
    answer_user_right_count: count(hasPassed),
    answer_redpacket_count: count(({ redpacket_amount }) => redpacket_amount),
    answer_redpacket_amount: sum(viewers.map(({ redpacket_amount = 0 }) => redpacket_amount)),
    award_redpacket_amount: 0,
  }
})

/**
 * The staff check sits here so that the three lists that end in this function all pass it before
 * anything is returned.
 */
function listed(viewers: Viewer[], { params, user }: RestRequest<ParticipantParams>) {
  requireStaffOf(user, params.pharmacy_id)
  // A filter that is not given fits everyone. One that is given must agree with the row: complete
  // set to false keeps just those who did not finish.
  const fits = (wanted: unknown, actual: unknown) => !isPresent(wanted) || isTrue(wanted) === Boolean(actual)
  const found = viewers
    .filter((row) => fits(params.complete, row.complete) && fits(params.answer, hasPassed(row)))
    .filter((row) => fits(params.get_redpacket, row.redpacket_amount))
    .filter((row) => matches(params.search, row.nickname, row.wechat_user_id, row.phone))
    .sort((a, b) => (a.in_time ?? '').localeCompare(b.in_time ?? ''))
  // Newest arrivals come first unless is_asc is set; rows without an in_time sort as the earliest.
  // Reversing in place is harmless, as the filters have already made a new array.
  return paged(isTrue(params.is_asc) ? found : found.reverse(), params)
}

on('getPeriodSataUser', (request) => listed(viewersOf(request.params.id), request))

on('getPeriodRepeatUser', (request) =>
  listed(
    viewersOf(request.params.id).filter(({ repeat }) => repeat),
    request,
  ),
)

on('campLiveUnjoinUserList', (request) => {
  // Viewers and students are matched by wechat_user_id, which wechatOf supplies for both. Students
  // without one cannot be matched and are left out of the absent list.
  const came = new Set(viewersOf(request.params.id).map(({ wechat_user_id }) => wechat_user_id))
  const absent = students()
    .rows.filter(({ period_id }) => sameId(period_id, request.params.period_id))
    .map((student) => ({ ...wechatOf(student), phone: maskPhone(student.phone) }))
    .filter(({ wechat_user_id }) => wechat_user_id && !came.has(wechat_user_id))
  // These rows have no watching fields, so the shared filters treat them as not finished, not
  // passed and without a red packet.
  return listed(absent, request)
})

const signUpsOf = (periodId: unknown) => signUps().rows.filter(({ period_id }) => sameId(period_id, periodId))

/** Who brought the sign-up: the dealer herself (first-level), her own customer service, or another team (second-level). */
function channelOf({ sharer_id }: SignUp) {
  // The three results exclude each other. A sharer who is not among the colleagues falls under
  // 'second'.
  if (sharer_id === accounts.manager.id) return 'first'
  return colleagues().find(sharer_id)?.manager === accounts.manager.name ? 'service' : 'second'
}

on('getColumn_period_enroll', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  // An end time names a whole second, so 999 milliseconds are added: 23:59:59 also takes in a
  // sign-up at 23:59:59.500. Infinity is the fallback for a range without a usable end.
  const [start, end] = [
    asNumber(readBeijingClock(params.start_time)),
    asNumber(readBeijingClock(params.end_time) + 999, Infinity),
  ]
  const all = signUpsOf(params.id).filter(
    (row) => Date.parse(row.enroll_time) >= start && Date.parse(row.enroll_time) <= end,
  )
  // Channels are worked out for successful sign-ups alone. Of 10 sign-ups with 3 failures, 7 count
  // as successes, and the three channel counts add up to 7.
  const channels = all.filter(({ reason }) => !reason).map(channelOf)
  const count = (channel: string) => channels.filter((name) => name === channel).length
  return {
    success_count: channels.length,
    failure_count: all.length - channels.length,
    manager_one_count: count('first'),
    manager_two_count: count('second'),
    customer_service_count: count('service'),
  }
})

on('getEnrolluser', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  // The sharer's name and team stay undefined when the sharer is not among the colleagues.
  const records = signUpsOf(params.id).map((row) => {
    const { nickname, avatar, wechat_user_id } = wechatOf(row)
    const sharer = colleagues().find(row.sharer_id)
    return {
      nick_name: nickname,
      avatar,
      wechat_user_id,
      phone: row.phone,
      enroll_time: row.enroll_time,
      sharer: sharer?.name,
      team_name: sharer?.team,
      result_type: row.reason ? 'failure' : 'success',
      reason: row.reason,
    }
  })
  // The search runs on the finished records because the nickname comes from wechatOf and not from
  // the sign-up row.
  const found = records.filter((row) => matches(params.search, row.nick_name, row.wechat_user_id, row.phone))
  return paged(
    found.sort((a, b) => b.enroll_time.localeCompare(a.enroll_time)),
    params,
  )
})
