import { asText } from '@/utils/loose'
import type { User } from '../seed/account/users'
import { refuse } from './answers'

export function forbidden(msg = '没有权限'): never {
  refuse(msg, { status: 403 })
}

/** Somebody who has only applied to open the pharmacy does not work for it yet. */
export const worksFor = (user: User, pharmacyId: unknown) =>
  (user.rolesByPharmacy[asText(pharmacyId)] ?? []).some((role) => role !== 'applicant')

/** Works for any pharmacy. */
export const isStaff = (user: User) => Object.keys(user.rolesByPharmacy).some((id) => worksFor(user, id))

export function requireStaff(user: User) {
  if (!isStaff(user)) forbidden()
}

export function requireStaffOf(user: User, pharmacyId: unknown) {
  if (!worksFor(user, pharmacyId)) forbidden()
}
