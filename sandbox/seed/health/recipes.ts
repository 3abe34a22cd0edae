import type { RecipeRecord, RecipeRequest } from '@/api/types/doctor'
import type { QuoteLine } from '@/api/types/order'
import { defineTable } from '../../core/state'
import { MemberId } from './family'
import { MedicineId } from '../shop/medicines'
import { quoteIdOf } from '../shop/quotes'
import { daysAgo } from '../time'
import { accounts } from '../account/users'

export const RecipeId = { approved: 1, pending: 2, rejected: 3 } as const

export interface Recipe extends RecipeRecord, Partial<Pick<RecipeRequest, 'diagnosis' | 'image_ids' | 'cart_ids'>> {
  id: number
  user_id: number
  status: keyof typeof RecipeId
  medicines: QuoteLine[]
  date_created?: string
}

export const recipes = defineTable(() =>
  (['approved', 'pending', 'rejected'] as const).map((status): Recipe => ({
    id: RecipeId[status],
    status,
    user_id: accounts.customer.id,
    family_member_id: MemberId.self,
    diagnosis: '高血压',
    date_created: daysAgo(12 - RecipeId[status] * 3),
    medicines: [{ quote_id: quoteIdOf(MedicineId.pressure), num: 2 }],
  })),
)
