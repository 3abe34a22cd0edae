/*
 * Seeds one prescription per case in `RecipeId`, all of them the customer's and for the customer's
 * own person record. The status says how far the doctor's decision has come, and `recipeImage`
 * gives a picture for approved ones only, with an empty string for the others or for no recipe.
 */
import type { ArchiveRecipeRequest } from '@/api/types/doctor'
import type { QuoteLine } from '@/api/types/order'
import type { RecipeDecision, Verdict } from '@/api/types/workbench'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { accounts } from '../account/users'
import { MedicineId } from '../shop/medicines'
import { PackageId } from '../shop/packages'
import { quoteIdOf } from '../shop/quotes'
import { daysAgo } from '../time'
import { PersonId } from './family'

/** `package` is pending too, and holds an item that is no drug. */
export const RecipeId = { approved: 1, pending: 2, rejected: 3, package: 4 } as const

export interface Recipe extends ArchiveRecipeRequest {
  id: number
  /** The customer. */
  user_id: number
  status: 'pending' | Verdict
  medicines: QuoteLine[]
  custom_quote_set?: boolean
  date_created?: string
  decision?: RecipeDecision
  /** The picture that the doctor uploaded. */
  recipe_image?: string
}

/**
 * A function, so that each row gets line objects of its own and a change to one prescription does
 * not show in another.
 */
const pills = () => [{ quote_id: quoteIdOf(MedicineId.pressure), num: 2 }]

/**
 * Dates follow from the ids, at 13 - id * 3 days ago: id 1 is 10 days old and id 4 is 1 day old,
 * so a higher id is newer.
 */
export const recipes = defineTable(() =>
  (
    [
      [RecipeId.approved, 'approved', pills()],
      [RecipeId.pending, 'pending', pills()],
      [RecipeId.rejected, 'rejected', pills()],
      [RecipeId.package, 'pending', [{ quote_id: PackageId.pressure, num: 1 }]],
    ] as const
  ).map(([id, status, lines]): Recipe => ({
    id,
    status,
    medicines: [...lines],
    diagnosis: '高血压',
    date_created: daysAgo(13 - id * 3),
    user_id: accounts.customer.id,
    family_member_id: PersonId.self,
  })),
)

/** A seeded prescription has no uploaded picture, so it gets a generated one. */
export const recipeImage = (recipe?: Recipe) =>
  recipe?.status === 'approved' ? (recipe.recipe_image ?? picture('prescription', recipe.diagnosis || '未填写')) : ''
