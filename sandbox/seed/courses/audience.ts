/*
 * Generates the audience figures of the courses: visits by guests to two lessons, and sign-ups for
 * the enrolling period. Nothing is random; names, completion, phones and failures all follow from
 * a person's index, so the same rows come out at each build. Visits read the lesson for its length
 * and unlock time, and the students table for trainees who finished.
 */
import type { Participant } from '@/api/types/courseStatistics'
import { defineTable } from '../../core/state'
import { accounts } from '../account/users'
import { arrivalAt, minutesAgo } from '../time'
import { students, type Student } from '../trainees/students'
import { ENROLLING_PERIOD_ID, lessons } from './courses'

type Person = Pick<Student, 'user_id' | 'guest'>

const SURNAMES = [...'王李张刘陈杨黄赵周吴徐孙朱']
const GIVEN_NAMES = ['阿姨', '师傅', '老师', '大姐', '爱梅', '建军', '秀芳', '国平', '玉英', '志刚', '淑华']

/**
 * With 13 surnames and 11 given names, which share no factor, the pairs repeat only after 143
 * people, so the 84 of the larger crowd all differ.
 */
const crowd = (count: number) =>
  Array.from({ length: count }, (_, at) => `${SURNAMES[at % SURNAMES.length]}${GIVEN_NAMES[at % GIVEN_NAMES.length]}`)

/** A visit to a lesson by somebody without an account. Those of accounts are in `watchRecords`. */
export interface GuestVisit extends Omit<Participant, 'wechat_user_id' | 'avatar' | 'nickname'> {
  id: number
  lesson_id: number
  guest: string
  /** Also attends another column. */
  repeat: boolean
}

/**
 * `at` decides everything. Index 0 completes with two right answers and gets 150; index 1
 * completes with one right and gets no packet; index 2 of the crowd leaves early, after 90 + 540 =
 * 630 seconds, and has no answers.
 */
function guestVisit(lesson_id: number, guest: string, complete: boolean, at: number): Omit<GuestVisit, 'id'> {
  const { duration: length = 0, unlock_time } = lessons().get(lesson_id)
  const right_num = at % 4 === 1 ? 1 : 2
  return {
    lesson_id,
    guest,
    complete,
    repeat: at % 7 < 2,
    in_time: arrivalAt(unlock_time, at),
    watch_time: complete ? length : 90 + ((at * 270) % length),
    ...(at % 3 !== 1 && { phone: `137****${1000 + at * 37}` }),
    ...(complete && { answer_num: 2, right_num }),
    ...(complete && right_num === 2 && { redpacket_amount: 150 }),
  }
}

/** The two lessons of period 101 that have unlocked: its finished trainees, and a crowd of more than a page. */
export const guestVisits = defineTable(() => {
  // The `?? []` inside `flatMap` drops finished trainees who have no guest name. Their indexes
  // start at 90 below, clear of the crowd's 0 to 83.
  const finished = students()
    .rows.filter((row) => row.period_id === 101 && row.period_complete)
    .flatMap(({ guest }) => guest ?? [])
  return [11, 12]
    .flatMap((lesson_id) => [
      ...crowd(lesson_id === 12 ? 84 : 30).map((guest, at) => guestVisit(lesson_id, guest, at % 3 !== 2, at)),
      ...finished.map((guest, at) => guestVisit(lesson_id, guest, true, 90 + at)),
    ])
    .map((visit, at): GuestVisit => ({ id: at + 1, ...visit }))
})

export interface SignUp extends Person {
  id: number
  period_id: number
  sharer_id: number
  phone?: string
  enroll_time: string
  /** Why it failed; none when it succeeded. */
  reason?: string
}

const SHARERS = [accounts.service.id, accounts.manager.id, accounts.assistant.id, 41]

/**
 * The gaps grow with the square of the index: the first signed up 20 minutes ago, the last 15645
 * minutes ago, just under eleven days and so inside the enrolment window. Indexes 2, 10 and 18
 * fail.
 */
export const signUps = defineTable(() =>
  crowd(26).map((guest, at): SignUp => ({
    id: at + 1,
    guest,
    period_id: ENROLLING_PERIOD_ID,
    sharer_id: SHARERS[at % SHARERS.length] ?? 0,
    enroll_time: minutesAgo(20 + at * at * 25),
    ...(at % 3 !== 1 && { phone: String(13500000001 + at) }),
    ...(at % 8 === 2 && { reason: '重复报名' }),
  })),
)
