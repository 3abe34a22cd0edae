/*
 * Keeps the members of a pharmacy: staff list, add, edit and delete them, and users bind their
 * account to one or are enrolled through an invitation. Reading and editing go through
 * `memberFor`; deleting and unbinding need the stricter `ownedBy`. The field `customer_id` links a
 * member to an account, and whether it is set decides if the member can be deleted or bound.
 */
import { forbidden, requireStaffOf } from '../../core/access'
import { notFound, paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import type { User } from '../../seed/account/users'
import { bindAccount, enrolAccount, memberOf, memberOfAccount, members, viperRecord } from '../../seed/sales/members'
import { isStaffId } from '../../seed/sales/team'
import { now } from '../../seed/time'
import { colleagues } from '../../seed/trainees/colleagues'
import { students } from '../../seed/trainees/students'
import { currentDesk, deskOf } from './access'

function memberFor(user: User, id: unknown) {
  const member = memberOf(id) ?? notFound('会员不存在')
  // A doctor may open a member of any pharmacy; everyone else has to be staff of the member's own.
  if (!user.is_doctor) requireStaffOf(user, member.pharmacy_id)
  return member
}

function ownedBy(user: User, id: unknown) {
  const member = memberFor(user, id)
  // Belonging to the staff is not enough here, not even as a manager: the member has to be
  // assigned to this user.
  return member.service_id === user.id ? member : forbidden()
}

function inviter(sharerId: unknown) {
  return colleagues().rows.find(({ id }) => isStaffId(id, sharerId)) ?? refuse('邀请已失效')
}

on('getMineVip', (request) => {
  const { search, customer_service_user_id: owner, page } = request.params
  const { sees } = deskOf(request)
  // Members with a `student_id` are left out. The search reads code and name from the finished
  // record, so it follows the mapping.
  const rows = members()
    .rows.filter((row) => !row.student_id && sees(row) && (!owner || isStaffId(row.service_id, owner)))
    .map(viperRecord)
    .filter((row) => matches(search, row.code, row.name))
    .reverse()
  // Without a page, or with page 0, the answer is the whole list as a plain array.
  return page ? paged(rows, request.params) : rows
})

on('getMemberDetail', ({ params, user }) => viperRecord(memberFor(user, params.id)))

on('addMember', (request) => {
  const { name, phone, id_card, address } = request.params
  const { pharmacyId } = currentDesk(request)
  // A phone has to be unique only within a pharmacy; the same person can be a member of another
  // one.
  if (members().rows.some((row) => row.phone === phone && row.pharmacy_id === pharmacyId)) refuse('该会员已存在')
  members().insert({
    name,
    phone,
    id_card,
    address,
    pharmacy_id: pharmacyId,
    service_id: request.user.id,
    register_date: now(),
  })
})

on('editMemberDetail', ({ params: { id, ...fields }, user }) => {
  // `Object.assign` changes the stored member and returns it, so `address` already holds the new
  // value. Trainees are updated only if the request brought an address.
  const { id: memberId, address = null } = Object.assign(memberFor(user, id), fields)
  // A trainee's record shows the address of the member behind it.
  for (const trainee of students().rows)
    if (fields.address && trainee.sale_customer_id === memberId) trainee.address = address
})

on('delMember', ({ params, user }) => {
  const member = ownedBy(user, params.id)
  // A bound member has to go through unbindMember first, so no account loses its membership by a
  // deletion.
  if (member.customer_id) refuse('请先解除绑定')
  members().remove(member.id)
})

on('unbindMember', ({ params, user }) => void (ownedBy(user, params.id).customer_id = undefined))

on('bindMember', ({ params, user }) => {
  const member = members().get(params.id)
  // Repeating the call does no harm. This test has to come first, or the next would refuse the
  // user's own binding.
  if (member.customer_id === user.id) return
  if (member.customer_id) refuse('该会员已被绑定')
  // An account belongs to at most one member.
  if (memberOfAccount(user.id)) refuse('您已是会员')
  bindAccount(member, user)
})

on('bindMemberNoId', ({ params, user }) => {
  // The invitation is checked even for someone who is a member already; for them the call then
  // changes nothing.
  const { id, pharmacy_id } = inviter(params.sharer_id)
  if (!memberOfAccount(user.id)) enrolAccount(user, id, pharmacy_id)
})
