/*
 * Answers who a representative is, who is in their team and who leads them, by joining the users
 * table with the colleagues table under the same id. Teams are matched by their `team` value and
 * managers by name, so a manager's name has to agree in both places.
 */
import type { ServiceAccount } from '@/api/types/sales'
import { sameId } from '@/utils/loose'
import { users, type User } from '../account/users'
import { daysAgo } from '../time'
import { colleagues, type Colleague } from '../trainees/colleagues'

export const COMMISSION_RATIO = 30

/**
 * Ids without a `phone_user_id` get a made-up one: 7 becomes 107.
 */
export const staffPhoneUserId = (id: number) => users().find(id)?.phone_user_id ?? 100 + id

export const staffName = (id: number) => colleagues().find(id)?.name ?? users().find(id)?.nick_name ?? ''

/** The app names a representative now by the user id, now by the `phone_user_id`. */
export const isStaffId = (id: number, given: unknown) => sameId(id, given) || sameId(staffPhoneUserId(id), given)

export const colleaguesIn = (pharmacyId: unknown) =>
  colleagues().rows.filter((row) => sameId(row.pharmacy_id, pharmacyId))

/** The user's team in that pharmacy, its manager included. */
export function teamOf(user: User, pharmacyId: unknown) {
  // A user who is no colleague has no team, and so matches only rows that have none either.
  const own = colleagues().find(user.id)
  return colleaguesIn(pharmacyId).filter((row) => row.team === own?.team)
}

export const managerOf = ({ manager }: Colleague) => colleagues().rows.find((row) => row.name === manager)

/**
 * Gaps in the colleague's row are filled with defaults, and `manager_id` is 0 when no manager is
 * found.
 */
export function serviceAccount(colleague: Colleague): ServiceAccount {
  const { id, name, phone, commission_ratio = COMMISSION_RATIO } = colleague
  const { date_created = daysAgo(200), date_updated = daysAgo(35) } = colleague
  const leader = managerOf(colleague)
  return {
    id,
    name,
    phone,
    commission_ratio,
    date_created,
    date_updated,
    phone_user_id: staffPhoneUserId(id),
    manager_id: leader ? staffPhoneUserId(leader.id) : 0,
  }
}
