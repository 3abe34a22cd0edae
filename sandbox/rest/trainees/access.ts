import { asText, sameId } from '@/utils/loose'
import { refuse } from '../../core/answers'
import type { User } from '../../seed/account/users'
import { pharmacyIdOf, students } from '../../seed/trainees/students'

const worksFor = (user: User, pharmacyId: unknown) =>
  user.rolesByPharmacy[asText(pharmacyId)]?.some((role) => role !== 'applicant')

export function requireStaffOf(user: User, pharmacyId: unknown) {
  if (!worksFor(user, pharmacyId)) refuse('没有权限', { status: 403 })
}

/** A trainee of a pharmacy that the user works for, which need not be the current one. */
export function studentFor(user: User, id: unknown) {
  const student = students().get(id)
  requireStaffOf(user, pharmacyIdOf(student))
  return student
}

export function studentsFor(user: User, pharmacyId: unknown) {
  requireStaffOf(user, pharmacyId)
  return students().rows.filter((student) => sameId(pharmacyIdOf(student), pharmacyId))
}

/** A blank search matches everything. */
export const matches = (search: unknown, ...values: unknown[]) =>
  values.some((value) => asText(value).includes(asText(search).trim()))
