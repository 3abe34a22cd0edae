/*
 * Lists doctors by skill group and name, one page at a time, and looks up a single doctor by id. A
 * request without a skill group gets doctors of all groups.
 */
import { sameId } from '@/utils/loose'
import { paged } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { doctors } from '../../seed/health/doctors'

on('getDoctorList', ({ params }) => {
  const { skill_group_id: group, search } = params
  return paged(
    doctors().rows.filter((doctor) => (!group || sameId(doctor.skill_group_id, group)) && matches(search, doctor.name)),
    params,
  )
})

on('getDoctorDetail', ({ params }) => doctors().get(params.id))
