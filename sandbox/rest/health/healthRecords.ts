import { sameId } from '@/utils/loose'
import { notFound, paged } from '../../core/answers'
import { on } from '../../core/rest'
import { archiveRecord, archives } from '../../seed/archives/archives'
import { familyMembers, memberRecord } from '../../seed/health/family'
import { recipeImage, recipes, type Recipe } from '../../seed/health/recipes'

function recipeRow(recipe: Recipe) {
  const { id, status, diagnosis, date_created, family_member_id } = recipe
  const member = familyMembers().find(family_member_id)
  return {
    ...{ id, status, diagnosis, date_created },
    family_member: member && memberRecord(member),
    recipe_image: recipeImage(recipe),
  }
}

on('getRecipeList', ({ params, user }) => {
  const { family_member_id: member } = params
  const rows = recipes().rows.filter((recipe) =>
    member && user.is_doctor ? sameId(recipe.family_member_id, member) : recipe.user_id === user.id,
  )
  return paged(rows.reverse().map(recipeRow), params)
})

on('miniProgramHealthRecordList', ({ params, user }) => {
  const own = archives().rows.filter((archive) => archive.user_id === user.id)
  return paged(own.reverse().map(archiveRecord), params)
})

on('retrieveHealthRecordDetails', ({ params, user }) => {
  const archive = archives().get(params.id)
  return [archive.user_id, archive.sharer_id].includes(user.id) ? archiveRecord(archive) : notFound()
})
