import type { Yuan } from '@/utils/money'
import type { Id } from './common'
import type { MedicineSummary } from './medicine'

export interface CartRow {
  id: Id
  quote_id: Id
  num: number
  is_selected?: boolean
  medicine?: (MedicineSummary & { category?: string }) | null
  quotes?: {
    price?: Yuan
    min_buy_num?: number
    medicine?: Pick<MedicineSummary, 'medicine_name' | 'product_name' | 'producer'> | null
  } | null
}

/** The lines of one pharmacy, which are settled together. */
export interface CartGroup {
  /** The pharmacy's id. */
  id: Id
  name?: string
  /** The total of the selected lines. */
  total_price?: Yuan
  carts?: CartRow[] | null
}
