import { sameId } from '@/utils/loose'
import { paged } from '../../core/answers'
import { on } from '../../core/rest'
import { doctors } from '../../seed/health/doctors'

on('getDoctorList', ({ params }) => {
  const { skill_group_id: group, search = '' } = params
  return paged(
    doctors().rows.filter((doctor) => (!group || sameId(doctor.skill_group_id, group)) && doctor.name.includes(search)),
    params,
  )
})

on('getDoctorDetail', ({ params }) => doctors().get(params.id))
