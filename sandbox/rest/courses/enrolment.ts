/*
 * Takes sign-ups for a course period and turns approved applicants into trainees. A sign-up passes
 * the enrolment status, the admission check and the check for an earlier sign-up, in that order.
 * It is then either completed at once or, while sign-ups are held, stored as a pending
 * application. Approval later resumes at the same enrol step. Two sandbox controls switch the
 * holding on and change the status of one period.
 */
import { asNumber, sameId } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { ask, control, oneOf } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { users, type User } from '../../seed/account/users'
import { signUps } from '../../seed/courses/audience'
import { columnOfPeriod, ENROLLING_PERIOD_ID, periods } from '../../seed/courses/courses'
import { MATERIALS } from '../../seed/courses/materials'
import { now } from '../../seed/time'
import { applications, type Application } from '../../seed/trainees/applications'
import { addStudent, students } from '../../seed/trainees/students'
import { refuseUnlessAdmitted, traineeOf, UNDER_REVIEW } from './binding'

const review = defineState(() => ({ required: false }))

export const holdSignUps = control(
  'courses/hold-sign-ups',
  'Hold new sign-ups until staff approve them under "学员审核"',
  { held: ask('Held', true) },
  ({ held }: { held: boolean }) => void (review().required = held),
)

/**
 * Of these choices only '进行中' lets signUp go on. The changes are merged into the period, so fields
 * that are not given keep their values.
 */
export const changeEnrolment = control(
  'courses/change-enrolment',
  'Change the enrolment of "21 天稳血压训练营"',
  {
    enroll_status: oneOf('Status', () => [
      ['已结束', 'over'],
      ['未开始', 'not yet open'],
      ['进行中', 'open'],
    ]),
    is_watch_live: ask('Its own lesson may be watched', true),
  },
  (changes: { enroll_status?: string; is_watch_live?: boolean; end_enroll_time?: string }) =>
    void Object.assign(periods().get(ENROLLING_PERIOD_ID), changes),
)

/**
 * Failed sign-ups carry a reason and are passed over, so a user who failed once can try again.
 */
const hasSignedUp = (user: User | undefined, periodId: unknown) =>
  signUps().rows.some((row) => sameId(row.user_id, user?.id) && sameId(row.period_id, periodId) && !row.reason)

function enrol(user: User, period_id: number, sharer_id: number) {
  // The trainee row may stem from an earlier period of the same column, so it is moved to the new
  // period rather than duplicated.
  traineeOf(user, period_id, sharer_id).period_id = period_id
  signUps().insert({ user_id: user.id, phone: user.phone, period_id, sharer_id, enroll_time: now() })
}

export function signUp(user: User, periodId: unknown, sharerId: unknown) {
  const { enroll_mode, enroll_status, column_id } = periods().get(periodId)
  const [period_id, service_id] = [asNumber(periodId), asNumber(sharerId)]
  if (!enroll_mode || enroll_status !== '进行中') refuse('当前不在报名时间')
  // This comes before the look at earlier sign-ups, so a blocked user is refused even when already
  // signed up. It also stops a user whose application is still pending, which prevents a second
  // application for the same column.
  refuseUnlessAdmitted(user, period_id)
  // Signing up twice counts as success and adds no second row.
  if (hasSignedUp(user, period_id)) return
  if (!review().required) return enrol(user, period_id, service_id)

  applications().insert({
    column_id,
    period_id,
    service_id,
    user_id: user.id,
    name: user.nick_name,
    phone: user.phone ?? '',
    audit_status: 'pending',
    created_time: now(),
  })
  // The refusal is how the app learns of the waiting state. It ends the request, so the
  // application has to be stored before it.
  refuse('等待审核', UNDER_REVIEW)
}

/** Makes a trainee of an approved applicant. For one with an account, that completes the sign-up that was held. */
export function admitApplicant({ user_id, guest, column_id, period_id, service_id, name, phone }: Application) {
  const user = users().find(user_id)
  if (user) {
    // The sign-up may have been completed by other means since the application; it is then left as
    // it is.
    if (period_id && !hasSignedUp(user, period_id)) enrol(user, period_id, service_id)
  } else if (!students().rows.some((row) => row.guest === guest && row.column_id === column_id)) {
    addStudent({ guest, column_id, period_id, service_id, name, phone })
  }
}

// Uses viewer instead of user because hasSignedUp also accepts undefined.
on('getColumPerDetail', ({ params, viewer }) => ({
  live_column: { ...columnOfPeriod(params.id), ...MATERIALS },
  live_column_period: { ...periods().get(params.id), has_enroll: hasSignedUp(viewer, params.id) },
  manager_entity_image: MATERIALS.manager_entity_image,
}))

on('postColumPer', ({ params, user }) => signUp(user, params.id, params.sharer_id))
