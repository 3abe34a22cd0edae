import type { Fen } from '@/utils/money'
import type { Id, PageParams } from './common'
import type { MallProductRecord } from './mallProduct'

/** A consumer product with its standing in one live. Several facts come under an older name as well. */
export interface LiveProductRecord extends MallProductRecord {
  product_name?: string
  live_price?: Fen
  live_shelved?: boolean
  is_online?: boolean
  /** The opposite of `is_online`. */
  hide_price?: boolean
  on_screen?: boolean
  up_screen?: boolean
  real_hot_count?: number
  real_sales?: number
  sold_count?: number
}

export type LiveProductList = LiveProductRecord[] | { list?: LiveProductRecord[]; data?: LiveProductRecord[] }

export interface LiveProductQuery extends PageParams {
  live_id: Id
  name?: string
  is_online?: boolean
  on_screen?: boolean
}

export interface PharmacyProductQuery extends PageParams {
  live_id: Id
  pharmacy_id: Id
  status: 'on_sale'
  name?: string
}

export interface LiveProductKey {
  live_id: Id
  product_id: number
}
