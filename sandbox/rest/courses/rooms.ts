/*
 * Runs the lesson rooms: it hands out the recording, keeps the watching progress and marks the
 * answers to a lesson's questions. Entry to a lesson goes through lessonFor, which refuses
 * accounts that a control has barred. Progress reports and answers write to the same watch record
 * per user and lesson. A passed attempt closes the questions and may create a pending red packet,
 * which the user withdraws elsewhere.
 */
import type { CourseVideoRecord, WatchProgress } from '@/api/types/courseRoom'
import { NO_WATCH_PERMISSION } from '@/utils/liveRoom'
import { asList, asNumber, sameId } from '@/utils/loose'
import { isStaff } from '../../core/access'
import { refuse } from '../../core/answers'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { web } from '../../core/web'
import { picture } from '../../media/pictures'
import { LESSON_SECONDS } from '../../media/videos'
import { accounts, anAccount, type Account, type User } from '../../seed/account/users'
import { aLesson, lessons } from '../../seed/courses/courses'
import { redPacketRuleOf } from '../../seed/courses/redPacketRules'
import { recordingOf, RoomLessonId } from '../../seed/courses/recordings'
import { findWatchRecord, openWatchRecord, rewards, rewardsOf } from '../../seed/courses/watching'
import { now } from '../../seed/time'

/** Reports come about five seconds apart, so the last one falls short of the end. */
const FINISHED_FROM_SECONDS = LESSON_SECONDS - 8

/**
 * Holds keys of the form "user id:lesson id". The control below and lessonFor must build them
 * alike, or a bar has no effect.
 */
const barred = defineState(() => new Set<string>())

export const setWatchRight = control(
  'courses/set-watch-right',
  "Withdraw or restore an account's right to watch a lesson",
  { account: anAccount('Account'), lesson_id: aLesson(RoomLessonId.restReminder), allowed: ask('May watch', false) },
  ({ account, lesson_id, allowed }: { account: Account; lesson_id: number; allowed: boolean }) =>
    void barred()[allowed ? 'delete' : 'add'](`${accounts[account].id}:${lesson_id}`),
)

function lessonFor(user: User, id: unknown) {
  const lesson = lessons().get(id)
  if (barred().has(`${user.id}:${lesson.id}`)) refuse('你没有观看权限', { code: NO_WATCH_PERMISSION })
  return lesson
}

/**
 * With 3 attempts allowed and 1 used, 2 are left. Once the user has passed, the result is 0, so a
 * reward cannot be earned twice by answering again.
 */
function attemptsLeft(user: User, lessonId: unknown) {
  const record = findWatchRecord(user.id, lessonId)
  return record?.passed ? 0 : recordingOf(lessonId).attempts - (record?.attempts ?? 0)
}

// Lessons and lives share three entries, whose handlers are with the live rooms and call these.

export const isLesson = (id: unknown) => Boolean(lessons().find(id))

export function lessonInfo(user: User, id: unknown): CourseVideoRecord {
  const lesson = lessonFor(user, id)
  // The questions are taken out because they contain the right answers; the room only learns
  // whether there are any.
  const { questions, requiredMinutes: _, attempts: __, reward: ___, ...video } = recordingOf(id)
  return {
    ...lesson,
    ...video,
    title: lesson.name,
    enable_answer: questions.length > 0,
    is_receive: rewardsOf(user.id, id).length > 0,
  }
}

export function lessonProgress(user: User, id: unknown): WatchProgress {
  // Reading uses the find variant, so asking for progress creates no record.
  const record = findWatchRecord(user.id, lessonFor(user, id).id)
  return { progress: record?.progress ?? 0, watch_time: record?.watch_time ?? 0 }
}

export function noteLessonProgress(user: User, report: { id: unknown; progress?: unknown; watch_time: unknown }) {
  const record = openWatchRecord(user.id, lessonFor(user, report.id).id)
  record.progress = asNumber(report.progress)
  // The watch time never shrinks, even if a late report carries a smaller value, whereas progress
  // follows the last report and may go back.
  record.watch_time = Math.max(record.watch_time, asNumber(report.watch_time))
  // Once finished, a lesson stays finished when the user winds back.
  record.finished ||= record.progress >= FINISHED_FROM_SECONDS
  record.out_time = now()
}

on('getLiveQuestionDetail', ({ params, user }) => {
  const { questions, requiredMinutes } = recordingOf(lessonFor(user, params.id).id)
  // Only staff receive the answers along with the questions.
  return {
    enable: attemptsLeft(user, params.id) > 0,
    watch_time: requiredMinutes,
    question: questions.map(({ answers, ...question }) => (isStaff(user) ? { ...question, answers } : question)),
  }
})

// Uses up one attempt, marks the answers and, when all are right, creates the reward.
on('postAnswer', ({ params, user }) => {
  const lesson_id = asNumber(lessonFor(user, params.live_id).id)
  if (attemptsLeft(user, lesson_id) <= 0) refuse('没有答题次数了')

  const { questions, reward: usualReward, attempts } = recordingOf(lesson_id)
  const rule = redPacketRuleOf(lessons().get(lesson_id).period_id)
  // An enabled rule of the period overrides the usual reward of the recording.
  const amount = rule.enable ? rule.amount : usualReward
  const question_reply = questions.map(({ id, answers }) => {
    const given = asList(params.answers).find(({ question_id }) => sameId(question_id, id))
    // The choices are compared as joined text, so their order counts: A,C matches A,C but not C,A.
    // A question left out gives undefined and is wrong.
    return { question_id: id, is_right: given?.answer.join() === answers.join(), answer: answers }
  })
  const right_num = question_reply.filter(({ is_right }) => is_right).length

  const record = openWatchRecord(user.id, lesson_id)
  // Counted before the marks are built, so the first of 3 attempts reports 2 remaining.
  record.attempts++
  // One wrong answer fails the whole attempt. A pass cannot be overwritten later, because no
  // attempts are left after it.
  record.passed = right_num === questions.length
  record.watch_time = Math.max(record.watch_time, asNumber(params.watch_time))

  const marks = {
    question_reply,
    right_num,
    total_num: questions.length,
    remain_answer_num: attempts - record.attempts,
  }
  if (!record.passed) return marks
  // The pass is already stored here, so these users get no later chance of a red packet for the
  // lesson.
  if (params.close_red_packet) return { ...marks, no_red_packet_reason: '全部答对！报名课程不发放红包' }
  const reward = rewards().insert({ user_id: user.id, lesson_id, amount, status: 'pending', submit_time: now() })
  return { ...marks, prize_type: 0, amount, red_packet_id: reward.id }
})

on('sendErrorEmail', () => null)

web.get('/cms/assets/production-licence', (context) =>
  context.redirect(picture('licence', '广播电视节目制作经营许可证 杭州栖禾大药房连锁有限公司')),
)
