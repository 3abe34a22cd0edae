import type { Yuan } from '@/utils/money'
import type { Id, PageParams } from './common'
import type { BuyerComment, MedicineSummary, SkillGroup } from './medicine'
import type { MedicinePayMethod } from './order'

export interface PackageMedicine extends MedicineSummary {
  num?: number
  price?: Yuan
  quote_id?: Id
  pharmacy_id?: Id
  stock?: number
}

/** Medicines that a pharmacy sells together: a quote set under a medicine set. */
export interface PackageRecord {
  id: Id
  /** Favourites refer to the package by this id. */
  medicine_set_id?: Id
  title?: string
  desc?: string
  /** The first is the cover. */
  image?: { id?: Id; url: string }[] | null
  price?: Yuan
  /** The price before staff changed it for one customer. */
  original_price?: Yuan
  stock?: number
  pharmacy_id?: Id
  pharmacy_name?: string
  skill_group?: SkillGroup | null
  is_fav?: boolean
  /** Buying it goes through a doctor's prescription. */
  make_recipe?: boolean
  comments?: BuyerComment[] | null
  medicines?: PackageMedicine[] | null
  remark?: string
  /** The class of its medicines as a text to show, such as "RX" or "非药品". */
  type?: string
  /** Mostly a `SaleStatus`. */
  status?: string
  /** The lowest price at which staff may offer it, in percent of `price`. */
  min_discount?: number
  pay_method?: MedicinePayMethod
  deposit?: Yuan
}

/** A saved package also carries, unchanged, whatever else its record held. */
export interface PackageRequest extends Omit<PackageRecord, 'image' | 'medicines'> {
  /** The editor's own number for `status`. */
  saleStatus: number
  image: Id[]
  medicines: { quote_id?: Id; num: number }[]
}

export interface PackageListParams extends PageParams {
  pharmacy_id: Id
  search?: string
  /** "title", "price", "id", "num" or "product_name". */
  search_field?: string
  order_by?: string
  order_field?: string
  on_sale?: boolean
  is_rx?: boolean
  not_medicine?: boolean
}

/** A package's health questionnaire. Each template is a JSON text: see `readTemplate`. */
export interface HealthCollectTemplate {
  /** "生成中", "已生成" or empty. */
  status?: string
  male_template?: string | null
  female_template?: string | null
  /** Not empty once a questionnaire exists. */
  male_prompt?: string | null
}
