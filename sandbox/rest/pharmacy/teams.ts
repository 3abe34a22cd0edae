/*
 * Manages the sales teams of a pharmacy: lists them, adds one, and shows a team's staff and
 * orders. `teamsOf` checks the staff right, and as `teamOf` searches its result, a team of another
 * pharmacy is not found.
 */
import type { TeamKey } from '@/api/types/backOffice'
import { asNumber, sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { notFound, paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import type { User } from '../../seed/account/users'
import { medicineOrderRecord } from '../../seed/orders/medicineOrders'
import { staffOf, teams } from '../../seed/pharmacy/teams'
import { serviceAccount } from '../../seed/sales/team'
import { now } from '../../seed/time'
import { colleagues } from '../../seed/trainees/colleagues'
import { ordersOfPharmacy } from './storeOrders'

export function teamsOf(pharmacyId: unknown, staff: User) {
  requireStaffOf(staff, pharmacyId)
  return teams().rows.filter((team) => sameId(team.pharmacy_id, pharmacyId))
}

export const teamOf = ({ pharmacy_id, manager_id }: TeamKey, staff: User) =>
  teamsOf(pharmacy_id, staff).find((team) => sameId(team.id, manager_id)) ?? notFound('团队不存在')

// `account` is left out of the rows; getAmountOverview answers it for a single team. Reversing is
// harmless, as `map` has made a new array.
on('getSaleManager', ({ params, user }) =>
  teamsOf(params.pharmacy_id, user)
    .map(({ account: _, ...team }) => ({ ...team, customer_service_count: staffOf(team).length }))
    .reverse(),
)

on('addSaleManager', ({ params: { pharmacy_id, name, phone, team_name }, user }) => {
  // The phone must be free among this pharmacy's teams and among all colleagues, whatever their
  // pharmacy. `teamsOf` also makes the staff check before the insert.
  const bound = [...teamsOf(pharmacy_id, user), ...colleagues().rows]
  if (bound.some((row) => row.phone === phone)) refuse('手机号已绑定', { code: 400111 })
  teams().insert({ name, phone, team_name, pharmacy_id: asNumber(pharmacy_id), date_created: now() })
})

on('getSaleCustomerService', ({ params, user }) => staffOf(teamOf(params, user)).map(serviceAccount))

on('getSaleOrderService', ({ params, user }) => {
  const team = teamOf(params, user)
  // Orders are matched by name, that of the customer service or, where there is none, of the
  // manager. The team itself is included so that its manager's own orders count too.
  const names = [team, ...staffOf(team)].map(({ name }) => name)
  const rows = ordersOfPharmacy(params.pharmacy_id, user).filter((order) =>
    names.includes((order.customer_service ?? order.manage)?.name ?? ''),
  )
  return paged(rows.map(medicineOrderRecord), params)
})

on('getPharmacyManager', ({ params, user }) =>
  teamsOf(params.pharmacy_id, user)
    .filter((team) => matches(params.search, team.name, team.phone))
    .map(({ id, account }) => ({ id, red_packet_mch_type: account ? 'platform' : 'virtual' })),
)
