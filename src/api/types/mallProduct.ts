import type { Fen } from '@/utils/money'
import type { Id } from './common'

export interface MallSpecGroupRecord {
  id: Id
  name?: string
  values?: { id?: Id; name?: string }[]
}

/** One sellable combination of spec values. */
export interface MallSpecDetailRecord {
  id: Id
  code?: string
  value_ids?: Id[]
  /** Sent by some endpoints in place of `value_ids`. */
  values?: { id?: Id; value_id?: Id }[]
  sale_price?: Fen
  original_price?: Fen
  stock?: number
  weight?: number
  is_enabled?: boolean
}

/** A consumer product: anything in the mall that is no medicine. */
export interface MallProductRecord {
  id: Id
  name?: string
  introduction?: string
  description?: string
  cover?: string
  images?: (string | { image?: string; url?: string; pic?: string })[]
  code?: string
  sale_price?: Fen
  original_price?: Fen
  stock?: number
  /** In grams. */
  weight?: number
  delivery_by?: 'dropshipping' | 'self_pickup'
  pharmacy_id?: Id
  pharmacy_name?: string
  supplier_id?: Id
  supplier_name?: string
  category_id?: Id
  category_name?: string
  specs?: MallSpecGroupRecord[]
  spec_details?: MallSpecDetailRecord[]
}

/** The purchase that the product page hands to the order page through local storage. */
export interface CivilianOrderDraft {
  product_id: string
  product_name: string
  cover: string
  quantity: number
  sale_price: Fen
  original_price: Fen
  spec_detail_id: Id | null
  spec_text: string
  value_ids: number[]
  /** In grams. */
  weight: number
  code: string
  stock: number
  pharmacy_id: Id
  pharmacy_name: string
  delivery_by: NonNullable<MallProductRecord['delivery_by']> | ''
  supplier_id: Id
  supplier_name: string
  category_id: Id | null
  category_name: string
  live_id: string
}
