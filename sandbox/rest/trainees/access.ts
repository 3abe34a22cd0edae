import { sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import type { User } from '../../seed/account/users'
import { pharmacyIdOf, students } from '../../seed/trainees/students'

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
