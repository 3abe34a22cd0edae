import { sameId } from '@/utils/loose'
import { notFound, paged } from '../../core/answers'
import { on } from '../../core/rest'
import { doctors } from '../../seed/health/doctors'
import { recipes } from '../../seed/health/recipes'

on('getDoctorList', ({ params }) => {
  const { skill_group_id: group } = params
  return paged(
    doctors().rows.filter((doctor) => !group || sameId(doctor.skill_group_id, group)),
    params,
  )
})

on('getDoctorDetail', ({ params }) => doctors().get(params.id))

on('getRecipe', ({ params, user }) => {
  const recipe = recipes().get(params.id)
  return recipe.user_id === user.id ? recipe : notFound()
})
