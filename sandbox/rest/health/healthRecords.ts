/*
 * Pages through recipes in reverse table order, each joined with its person and its image. A
 * doctor who names a family member gets that person's recipes; any other request gets those of the
 * requesting user.
 */
import { sameId } from '@/utils/loose'
import { paged } from '../../core/answers'
import { on } from '../../core/rest'
import { familyMembers, personRecord } from '../../seed/health/family'
import { recipeImage, recipes, type Recipe } from '../../seed/health/recipes'

function recipeRow(recipe: Recipe) {
  const { id, status, diagnosis, date_created, family_member_id } = recipe
  // The person may be missing; the row then carries family_member as undefined.
  const person = familyMembers().find(family_member_id)
  return {
    id,
    status,
    diagnosis,
    date_created,
    family_member: person && personRecord(person),
    recipe_image: recipeImage(recipe),
  }
}

on('getRecipeList', ({ params, user }) => {
  const { family_member_id: person } = params
  const rows = recipes().rows.filter((recipe) =>
    person && user.is_doctor ? sameId(recipe.family_member_id, person) : recipe.user_id === user.id,
  )
  // reverse works in place, but on the new array that filter made, so the table keeps its order.
  return paged(rows.reverse().map(recipeRow), params)
})
