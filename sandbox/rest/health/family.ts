/*
 * Keeps the persons for whom a user orders or consults, and serves the choices for their medical
 * histories. Customers reach their own persons, while staff can also create and edit those of
 * their customers. Creating and updating share one function that picks the accepted fields from
 * the body, and persons leave through personRecord.
 */
import type { FamilyMemberBody } from '@/api/types/family'
import { asNumber, asText } from '@/utils/loose'
import { isStaff, requireStaff } from '../../core/access'
import { notFound, paged, refuse } from '../../core/answers'
import { on, type RestRequest } from '../../core/rest'
import { bornAt, familyMembers, historyOptions, personRecord, personsOf, verifiedBy } from '../../seed/health/family'
import { customerIdOf, type User } from '../../seed/account/users'

const SELF = 0
const FAMILY = 1

/**
 * Somebody else's person is answered with notFound, so the answer does not reveal that the id
 * exists.
 */
function ownPerson(user: User, id: unknown) {
  const person = familyMembers().get(id)
  return person.userId === user.id ? person : notFound()
}

/** Staff also look after their customers' persons. */
const editablePerson = (user: User, id: unknown) => (isStaff(user) ? familyMembers().get(id) : ownPerson(user, id))

/**
 * Picks the fields to store, for a new row and for a merge into an old one. Fields in a
 * conditional spread are absent when not sent, so an update leaves their stored values alone;
 * name, phone, sex, age and relation are written each time. The age is tested as text because the
 * number 0 would count as missing.
 */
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
  // Without a user_id the person goes to the requesting user. Staff rights are needed just when
  // the resulting owner is somebody else.
  const userId = customerIdOf(asNumber(params.user_id, user.id))
  if (userId !== user.id) requireStaff(user)
  return personRecord(familyMembers().insert({ ...accept(request), userId }))
}

on('familyMemberList', ({ user }) => personsOf(user.id).map(personRecord))

on('getFamilyMember', ({ params, user }) =>
  personRecord(user.is_doctor ? familyMembers().get(params.id) : ownPerson(user, params.id)),
)

// A user without a person of relation SELF gets null, not an error.
on('getFamilyMe', ({ user }) => {
  const own = personsOf(user.id).find((person) => person.relation === SELF)
  return own ? personRecord(own) : null
})

on('addFamilyMember', create)

// One route name has two handlers: this one, for post, creates a person, and the one below updates
// the person named by params.id.
on('putFamilyMember', create, { method: 'post' })

on('putFamilyMember', (request) =>
  personRecord(Object.assign(editablePerson(request.user, request.params.id), accept(request))),
)

on('editFamilyMemberDefault', ({ params, user }) => {
  const chosen = editablePerson(user, params.id)
  // Goes through the persons of the chosen person's owner, who may differ from the requesting
  // staff member, and clears the old default while setting the new one. The identity test relies
  // on personsOf and get returning the same row objects.
  for (const person of personsOf(chosen.userId)) person.is_default = person === chosen
})

on('medicationPersonnel', ({ params, user }) => {
  requireStaff(user)
  return paged(personsOf(customerIdOf(asNumber(params.user_id))).map(personRecord), params)
})

on('medicationPersonnelDetail', ({ params, user }) => {
  requireStaff(user)
  return personRecord(familyMembers().get(params.id))
})

const optionRows = (values: string[]) => values.map((value) => ({ value }))

on('getAHistoryList', () => optionRows(historyOptions.allergy_history))
on('getBHistoryList', () => optionRows(historyOptions.family_medical_history))
on('getCHistoryList', () => optionRows(historyOptions.past_medical_history))
