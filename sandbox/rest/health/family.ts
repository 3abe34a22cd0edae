import type { FamilyMemberBody } from '@/api/types/family'
import { asNumber, asText } from '@/utils/loose'
import { isStaff, requireStaff } from '../../core/access'
import { notFound, paged, refuse } from '../../core/answers'
import { on, type RestRequest } from '../../core/rest'
import { bornAt, familyMembers, historyOptions, memberRecord, membersOf, verifiedBy } from '../../seed/health/family'
import { customerIdOf, type User } from '../../seed/account/users'

const SELF = 0
const FAMILY = 1

function ownMember(user: User, id: unknown) {
  const member = familyMembers().get(id)
  return member.userId === user.id ? member : notFound()
}

/** Staff also look after their customers' persons. */
const editableMember = (user: User, id: unknown) => (isStaff(user) ? familyMembers().get(id) : ownMember(user, id))

function accept({ params }: RestRequest<FamilyMemberBody>) {
  const { name, phone, sex, health_json, disease, disease_desc, product_link_json } = params
  if (!name) refuse('请填写姓名')
  return {
    name,
    phone,
    sex,
    age: asNumber(params.age),
    relation: asNumber(params.relation, FAMILY),
    ...(health_json && { health_json }),
    ...(asText(params.age) && bornAt(asNumber(params.age))),
    ...(product_link_json && { disease, disease_desc, product_link_json }),
    ...verifiedBy(params.id_card),
  }
}

function create(request: RestRequest<FamilyMemberBody>) {
  const { params, user } = request
  const userId = customerIdOf(asNumber(params.user_id, user.id))
  if (userId !== user.id) requireStaff(user)
  return memberRecord(familyMembers().insert({ ...accept(request), userId }))
}

on('familyMemberList', ({ user }) => membersOf(user.id).map(memberRecord))

on('getFamilyMember', ({ params, user }) =>
  memberRecord(user.is_doctor ? familyMembers().get(params.id) : ownMember(user, params.id)),
)

on('getFamilyMe', ({ user }) => {
  const own = membersOf(user.id).find((member) => member.relation === SELF)
  return own ? memberRecord(own) : null
})

on('addFamilyMember', create)

on('putFamilyMember', create, { method: 'post' })

on('putFamilyMember', (request) =>
  memberRecord(Object.assign(editableMember(request.user, request.params.id), accept(request))),
)

on('editFamilyMemberDefault', ({ params, user }) => {
  const chosen = editableMember(user, params.id)
  for (const member of membersOf(chosen.userId)) member.is_default = member === chosen
})

on('medicationPersonnel', ({ params, user }) => {
  requireStaff(user)
  return paged(membersOf(customerIdOf(asNumber(params.user_id))).map(memberRecord), params)
})

on('medicationPersonnelDetail', ({ params, user }) => {
  requireStaff(user)
  return memberRecord(familyMembers().get(params.id))
})

const optionRows = (values: string[]) => values.map((value) => ({ value }))

on('getAHistoryList', () => optionRows(historyOptions.allergy_history))
on('getBHistoryList', () => optionRows(historyOptions.family_medical_history))
on('getCHistoryList', () => optionRows(historyOptions.past_medical_history))
