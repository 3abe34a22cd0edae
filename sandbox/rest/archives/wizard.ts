/*
 * Answers lookups of approved pharmacies, the default doctor and a customer's family member. The
 * handlers only read seeded tables, so they can be called in any order. The pharmacy and family
 * lookups first require staff of the current pharmacy.
 */
import { asNumber, isTrue } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { paged } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { customerIdOf } from '../../seed/account/users'
import { DoctorId, doctors } from '../../seed/health/doctors'
import { personRecord, personsOf } from '../../seed/health/family'
import { pharmacies } from '../../seed/pharmacy/pharmacies'

on('getCrossPharmacy', ({ params, user, pharmacyId }) => {
  requireStaffOf(user, pharmacyId)
  const open = pharmacies().rows.filter(({ status, name }) => status === 'approved' && matches(params.search, name))
  return paged(
    open.map((row) => ({ ...row, external_id: row.skill_group_external_id })),
    params,
  )
})

// The seat is left out, as the real server may do: the app has to look it up.
on('getDefaultDoctor', () => {
  const { id, name, online } = doctors().get(DoctorId.online)
  return { id, name, is_online: Boolean(online) }
})

on('getFamilyMemberRx', ({ params, user, pharmacyId }) => {
  requireStaffOf(user, pharmacyId)
  // With is_rx set, persons without an id_card drop out.
  const fitting = personsOf(customerIdOf(asNumber(params.user_id))).filter(
    (person) => person.id_card || !isTrue(params.is_rx),
  )
  // The filter may have removed the default person; the first fitting one then takes the place, or
  // null if none is left.
  const person = fitting.find(({ is_default }) => is_default) ?? fitting[0]
  return person ? personRecord(person) : null
})
