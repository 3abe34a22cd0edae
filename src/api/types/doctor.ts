import type { Yuan } from '@/utils/money'
import type { Id } from './common'
import type { QuoteLine } from './order'

export interface DoctorRecord {
  id: Id
  name: string
  portrait?: string
  /** 1 while the doctor is online. */
  online?: number
  rank?: string
  department?: string
  hospital?: { name?: string } | null
  address?: string
  expertise?: string
  profile?: string
  rating?: number
  recipe_num?: number
  avg_reply_time?: string
  consult_fee?: Yuan
  /** The doctor's seat in the web chat. */
  seat_no?: string
}

export interface RecipeRecord {
  id: Id
  family_member_id?: Id
  medicines?: QuoteLine[] | null
}
