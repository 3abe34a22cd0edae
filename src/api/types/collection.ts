import type { Yuan } from '@/utils/money'
import type { Id } from './common'
import type { MedicineSummary } from './medicine'

export interface SavedPackage {
  quote_id?: Id
  title?: string
  min_price?: Yuan
  images?: (string | { url?: string })[] | null
}

/** A row of the favourites or the browse history: it holds a medicine or a package. */
export interface CollectionRow {
  id: Id
  medicine?: MedicineSummary | null
  medicine_set?: SavedPackage | null
  medicine_set_id?: Id
}
