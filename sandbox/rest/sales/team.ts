/*
 * Manages the customer service colleagues of a pharmacy, from listing and adding them to passing
 * their customers on. The handlers that change data go through managersTeam, which demands a
 * manager's desk and returns the colleagues the manager may act on. A colleague exists as a user
 * and as a colleagues row with the same id, while orders, teams and subordinates hold copies of
 * the name. An edit therefore has to reach all of these.
 */
import { asNumber, sameId } from '@/utils/loose'
import { forbidden } from '../../core/access'
import { notFound, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { picture } from '../../media/pictures'
import { userOfPhone, users } from '../../seed/account/users'
import { medicineOrders } from '../../seed/orders/medicineOrders'
import { teams } from '../../seed/pharmacy/teams'
import { members } from '../../seed/sales/members'
import { colleaguesIn, serviceAccount, staffPhoneUserId, teamOf } from '../../seed/sales/team'
import { now } from '../../seed/time'
import { colleagues, type Colleague } from '../../seed/trainees/colleagues'
import { deskOf } from './access'

const NOT_ALLOWED = 400111

function managersTeam(request: Parameters<typeof deskOf>[0]) {
  const { isManager, pharmacyId } = deskOf(request)
  if (!isManager) forbidden()
  return teamOf(request.user, pharmacyId)
}

const among = (team: Colleague[], id: unknown) => team.find((row) => sameId(row.id, id)) ?? notFound('客服不存在')

/**
 * Users are searched before colleagues. When editing, ownerId lets the colleague keep their own
 * number; when adding it is left out, so a number that is already held is refused.
 */
function requireFreePhone(phone: string, ownerId?: number) {
  const holder = userOfPhone(phone) ?? colleagues().rows.find((row) => row.phone === phone)
  if (holder && holder.id !== ownerId) refuse('手机号已被绑定', { code: NOT_ALLOWED })
}

on('getServiceList', (request) => teamOf(request.user, deskOf(request).pharmacyId).map(serviceAccount))

on('getServiceList2', (request) =>
  colleaguesIn(deskOf(request).pharmacyId)
    .filter((row) => row.phone === request.params.phone)
    .map(serviceAccount),
)

on('getServiceInfo', (request) =>
  serviceAccount(among(teamOf(request.user, deskOf(request).pharmacyId), request.params.id)),
)

on('addService', (request) => {
  const { name, phone, commission_ratio } = request.params
  // The newcomer takes over the pharmacy, team and manager found on the manager's own row.
  const { pharmacy_id, team, manager } = among(managersTeam(request), request.user.id)
  requireFreePhone(phone)
  const user = users().insert({
    nick_name: name,
    market_name: name,
    head_img_url: picture('avatar', name),
    phone,
    rolesByPharmacy: { [pharmacy_id]: ['customer_service'] },
    rights: [],
  })
  user.phone_user_id = staffPhoneUserId(user.id)
  // The row is pushed with the user's id instead of getting one of its own. editService depends on
  // this when it finds the user by colleague.id.
  colleagues().rows.push({
    id: user.id,
    pharmacy_id,
    name,
    phone,
    team,
    manager,
    commission_ratio: asNumber(commission_ratio),
    date_created: now(),
    date_updated: now(),
  })
})

/** Orders, teams and subordinates refer to a colleague by name, and a team to its manager by phone too. */
function carryOver(before: Colleague, { name, phone }: { name: string; phone: string }) {
  for (const { customer_service, manage } of medicineOrders().rows) {
    for (const seller of [customer_service, manage]) if (seller?.name === before.name) seller.name = name
  }
  for (const row of colleagues().rows) if (row.manager === before.name) row.manager = name
  for (const team of teams().rows) if (team.phone === before.phone) Object.assign(team, { name, phone })
}

on('editService', (request) => {
  const { id, name, phone, commission_ratio } = request.params
  const colleague = among(managersTeam(request), id)
  requireFreePhone(phone, colleague.id)
  // This must run before the assignments below. It finds the copies by the old name and phone,
  // which it reads from the same colleague object that is then overwritten.
  carryOver(colleague, { name, phone })
  Object.assign(colleague, { name, phone, commission_ratio, date_updated: now() })
  Object.assign(users().get(colleague.id), { market_name: name, phone })
})

on('customerConnect', ({ params, user, pharmacyId }) => {
  // The empty params keep the request's own fields away from deskOf, so the desk is chosen from
  // the user and the current pharmacyId.
  const team = managersTeam({ params: {}, user, pharmacyId })
  const withPhone = (phone: string) =>
    team.find((row) => row.phone === phone) ?? refuse('该客服未绑定', { code: NOT_ALLOWED })
  const [leaving, successor] = [withPhone(params.resignation_phone), withPhone(params.successor_phone)]
  // Set.has compares strictly, so an id sent as '12' has to become 12 to match member.id.
  const moved = new Set(params.customer_id.map(Number))
  for (const member of members().rows) {
    // A listed customer who is served by somebody other than the leaving colleague stays where
    // they are.
    if (member.service_id === leaving.id && moved.has(member.id)) member.service_id = successor.id
  }
})
