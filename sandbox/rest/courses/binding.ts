/*
 * Decides whether a user may enter a course and to which employee the user belongs there. Trainee
 * rows and applications are matched by user and column, not by period, so one row covers the
 * periods of a column. Admission is checked first, then the trainee row is found or created, and
 * finally its employee is compared with the sharer of the link. Sign-up uses the same admission
 * check and trainee lookup.
 */
import type { BindingAnswer, LeadInLesson, LinkSource } from '@/api/types/enrolment'
import { NO_WATCH_PERMISSION } from '@/utils/liveRoom'
import { asNumber, sameId } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { users, type User } from '../../seed/account/users'
import { columnOfPeriod, lessons, periods } from '../../seed/courses/courses'
import { MATERIALS } from '../../seed/courses/materials'
import { sceneCodes } from '../../seed/sharing/sceneCodes'
import { applications } from '../../seed/trainees/applications'
import { colleagues } from '../../seed/trainees/colleagues'
import { addStudent, students } from '../../seed/trainees/students'

export const UNDER_REVIEW = { code: 401106 }

const inColumnOf = (user: User, periodId: unknown) => (row: { user_id?: number; column_id: number }) =>
  row.user_id === user.id && sameId(row.column_id, columnOfPeriod(periodId).id)

const findTrainee = (user: User, periodId: unknown) => students().rows.find(inColumnOf(user, periodId))

/**
 * A colleague comes first; failing that, an account with a market_name counts as an employee under
 * that name. Anyone else gives undefined, which callers read as "not an employee".
 */
const employeeOf = (id: unknown) => {
  const account = users().find(id)
  return colleagues().find(id) ?? (account?.market_name ? { id: account.id, name: account.market_name } : undefined)
}

/** The user's row in the period's column. A new trainee belongs to the sharer. */
export function traineeOf(user: User, periodId: unknown, sharerId: unknown) {
  // The sharer is looked up only when a row has to be created, so an existing trainee is returned
  // even if the sharer is unknown.
  return (
    findTrainee(user, periodId) ??
    addStudent({
      column_id: asNumber(columnOfPeriod(periodId).id),
      period_id: asNumber(periodId),
      user_id: user.id,
      name: user.nick_name,
      phone: user.phone ?? '',
      service_id: (employeeOf(sharerId) ?? refuse('分享者不存在')).id,
    })
  )
}

/**
 * Having neither a trainee row nor an application is no obstacle: a user is stopped by a block, or
 * by an application that is pending or rejected.
 */
export function refuseUnlessAdmitted(user: User, periodId: unknown) {
  if (findTrainee(user, periodId)?.is_block) refuse('你没有观看权限', { code: NO_WATCH_PERMISSION })
  const application = applications().rows.find(inColumnOf(user, periodId))
  if (application?.audit_status === 'pending') refuse('等待审核', UNDER_REVIEW)
  if (application?.audit_status === 'rejected') refuse('申请未通过，请联系客服', { code: NO_WATCH_PERMISSION })
}

// Lessons and lives share `getLiveInfo` and `getLiveRole`, whose handlers are with the live rooms and call these.

export function admitToLesson(user: User, { id, code_id }: LinkSource & { id: unknown }): LeadInLesson {
  const scene = sceneCodes().find(code_id)
  // A link without a known scene code skips this check; a known one is refused from the very
  // millisecond it expires.
  if (scene && scene.expiresAt <= Date.now()) refuse('该课程已过期请联系客服', { code: 400555 })
  refuseUnlessAdmitted(user, lessons().get(id).period_id)
  return { ...MATERIALS, allow_share: true }
}

interface Binding extends LinkSource {
  live_id: unknown
  period_id?: unknown
}

/**
 * A live_id takes precedence over a period_id. An unknown id gives undefined, and isCourseBinding
 * relies on that.
 */
const periodOf = ({ live_id, period_id }: Binding) =>
  live_id ? lessons().find(live_id)?.period_id : periods().find(period_id)?.id

export const isCourseBinding = (binding: Binding) => periodOf(binding) !== undefined

export function bindToSharer(user: User, binding: Binding): BindingAnswer {
  if (employeeOf(user.id)) return {}
  refuseUnlessAdmitted(user, periodOf(binding))
  const { service_id } = traineeOf(user, periodOf(binding), binding.sharer_id)
  // A new trainee has just been given to the sharer, so the ids agree and nothing is asked. A
  // trainee of employee 7 who opens a link from employee 9 gets the prompt with both names, while
  // the stored service_id stays 7.
  if (!binding.sharer_id || sameId(service_id, binding.sharer_id)) return {}
  return {
    bind_user_prompt: true,
    own_service_name: employeeOf(service_id)?.name,
    service_name: employeeOf(binding.sharer_id)?.name,
    avatar: user.head_img_url,
    name: user.nick_name,
  }
}

// These two only tell the server of a visit; no page reads anything back.
on('postLiveAccess', () => null)
on('setLivepassword', () => null)
