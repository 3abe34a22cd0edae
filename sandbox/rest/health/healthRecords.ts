import { notFound, paged } from '../../core/answers'
import { on } from '../../core/rest'
import { picture } from '../../media/pictures'
import { archiveRecord, archives } from '../../seed/archives/archives'
import { familyMembers, memberRecord } from '../../seed/health/family'
import { recipes, type Recipe } from '../../seed/health/recipes'

function recipeRow({ id, status, diagnosis, date_created, family_member_id }: Recipe) {
  const member = familyMembers().find(family_member_id)
  return {
    ...{ id, status, diagnosis, date_created },
    family_member: member && memberRecord(member),
    recipe_image: status === 'approved' ? picture('prescription', diagnosis || '未填写') : '',
  }
}

on('getRecipeList', ({ params, user }) => {
  const own = recipes().rows.filter((recipe) => recipe.user_id === user.id)
  return paged(own.reverse().map(recipeRow), params)
})

on('miniProgramHealthRecordList', ({ params, user }) => {
  const own = archives().rows.filter((archive) => archive.user_id === user.id)
  return paged(own.reverse().map(archiveRecord), params)
})

on('retrieveHealthRecordDetails', ({ params, user }) => {
  const archive = archives().get(params.id)
  return [archive.user_id, archive.sharer_id].includes(user.id) ? archiveRecord(archive) : notFound()
})
