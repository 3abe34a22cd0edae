import type { Yuan } from '@/utils/money'
import type { Id } from './common'
import type { BuyerComment, MedicineSummary, SkillGroup } from './medicine'

export interface PackageMedicine extends MedicineSummary {
  num?: number
  price?: Yuan
}

/** Medicines that a pharmacy sells together: a quote set under a medicine set. */
export interface PackageRecord {
  id: Id
  /** The key of favourites. */
  medicine_set_id?: Id
  title?: string
  desc?: string
  /** The first is the cover. */
  image?: { id?: Id; url: string }[] | null
  price?: Yuan
  stock?: number
  pharmacy_id?: Id
  pharmacy_name?: string
  skill_group?: SkillGroup | null
  is_fav?: boolean
  /** Buying it goes through a doctor's prescription. */
  make_recipe?: boolean
  comments?: BuyerComment[] | null
  medicines?: PackageMedicine[] | null
}
