import type { Yuan } from '@/utils/money'
import type { Id, PageParams } from './common'

/** What the medicine tag is read from. */
export interface MedicineKind {
  is_rx?: boolean | null
  /** "OTC", "RX", "HERB", "FMH", "HSF" or another code. */
  type?: string
  /** The approval number. */
  reg_code1?: string
}

export interface MedicineSummary extends MedicineKind {
  id: Id
  medicine_name?: string
  /** The trade name, shown in brackets. */
  product_name?: string
  spec?: string
  image?: string
  image_id?: Id
  producer?: string
  /** "not_medicine" for anything that is no medicine. */
  top_category?: string
  /** The diseases treated, separated by blanks. */
  disease?: string
  indication?: string
  unit?: string
  min_price?: Yuan
  /** The largest count that one prescription may name. */
  max_recipe?: number
}

/** A row of any medicine list: a medicine itself, or a quote with its medicine nested. */
export interface ProductRow extends Partial<MedicineSummary> {
  medicine?: MedicineSummary
  price?: Yuan
  /** The current pharmacy quotes this medicine. */
  has_quote?: boolean
  quote?: { id: Id; pharmacy_id?: Id; price?: Yuan | string }
  quote_id?: Id
  pharmacy_id?: Id
  num?: number
}

export interface BuyerComment {
  id: Id
  phone?: string
  pharmacy_name?: string
  comment?: string
  rating?: number
  comment_date?: string
}

export interface MedicineManual {
  standard_name?: string
  standard_applied?: string
  standard_code?: string
  ingredients?: string
  trait?: string
  dosage?: string
  side_effect?: string
  taboo?: string
  warnings?: string
  interreaction?: string
}

export interface MedicineDetailRecord extends MedicineSummary, MedicineManual {
  price?: Yuan
  brand_name?: string
  category?: string
  is_fav?: boolean
  /** May not be sold on the network. */
  is_strict?: boolean
  /** Present when the user holds a prescription for it. */
  recipe_id?: Id | null
  comments?: BuyerComment[] | null
  quotes?: { id: Id; pharmacy_id?: QuotingPharmacy }[]
}

/** The doctors who prescribe for a pharmacy; `external_id` is their group in the web chat. */
export interface SkillGroup {
  id: Id
  external_id?: Id
}

export interface QuotingPharmacy {
  id: Id
  name?: string
  skill_group_id?: SkillGroup | null
  setting?: { announcement?: string }[]
}

export type SaleStatus = 'retail' | 'batch' | 'out-of-stock' | 'booking'

export interface MedicineQuote {
  id: Id
  medicine_id?: Id
  pharmacy_id?: Id
  /** The pharmacy's name. */
  name?: string
  price?: Yuan
  stock?: number
  min_buy_num?: number
  credit?: number
  commitment?: string
  /** A percentage. */
  deal_rate?: number
  /** Hours until shipment. */
  leet_time?: number
  expire?: string
  date_created?: string
  /** Mostly a `SaleStatus`. */
  status?: string
  /** The most that one order may take; 0 for no limit. */
  limit?: number
  source?: string
}

/** A quote as its pharmacy's lists show it. */
export interface QuoteRecord extends MedicineQuote, MedicineKind {
  medicine?: MedicineSummary | null
}

export interface QuoteListParams extends PageParams, SortParams {
  search?: string
  on_sale?: boolean
  is_rx?: boolean
  not_medicine?: boolean
}

export interface QuoteRequest {
  pharmacy_id: Id
  /** Empty for a new quote. */
  quote_id: Id
  medicine_id: Id
  /** The pharmacy's name. */
  title: string
  status: SaleStatus
  commitment: string
  /** The editor's numeric codes for `status` (this field) and `commitment` (`quality`). */
  saleStatus: number
  quality: number
  price: Yuan
  stock: number
  limit: number
  expire: string | null
  source: string
}

export interface MedicineQuoteDetail extends Omit<MedicineQuote, 'pharmacy_id'> {
  pharmacy_id?: QuotingPharmacy | null
}

export interface SortParams {
  sort_by?: string
  order_by?: string
}

export interface MedicineListParams extends PageParams, SortParams {
  search?: string
  entry_1?: string
  entry1_category?: string
  category_2?: string
  sub_category_id?: string
  /** The width of the pictures, in px. */
  width?: number
}

export interface Category {
  id: Id
  title: string
}
