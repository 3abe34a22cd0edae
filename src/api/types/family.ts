import type { AddressRecord } from './address'
import type { Id } from './common'

/** What the buyer of a product link says of the medication person's health. */
export interface BuyerHistory {
  disease?: string[]
  disease_desc?: string
  image_ids?: Id[]
  case_photos?: unknown
  /** The answers to the history questions, as JSON text. */
  product_link_json?: string
}

/** A medication person. */
export interface FamilyMember extends BuyerHistory {
  id: Id
  name: string
  /** The customer whose person this is. */
  user_id?: Id
  id_card?: string
  age?: number
  sex?: string
  phone?: string
  /** 0 self, 1 family, 2 relative, 3 friend. */
  relation?: number
  /** "completed" once the identity is verified. */
  status?: string
  is_default?: boolean
  /** Seconds since the epoch. */
  birth_date?: number
  /** The same as "YYYY-MM-DD". */
  birthday?: string
  /** A list of `SignQuestion` as JSON text. */
  health_json?: string
  /** The latest health information form: a list of `HealthQuestion` as JSON text. */
  info_json?: string
  /** What the customer added to that form. */
  replenish?: string
}

/** The person of an order or archive, as staff chose them. */
export interface MedicationUser extends Partial<FamilyMember> {
  /** The customer will name the person, so nothing else is known. */
  is_manual?: boolean
  family_member_id?: Id
  gender?: string
}

export interface FamilyMemberBody
  extends BuyerHistory, Pick<FamilyMember, 'name' | 'id_card' | 'sex' | 'birthday' | 'phone' | 'relation'> {
  /** Empty for a new person. */
  id?: Id
  age?: number | string | null
  birth_date?: number | ''
  health_json?: string
  info_json?: string
  /** The customer for whom a staff member saves the person. */
  user_id?: Id
}

/** What the person chooser hands to the sales pages. */
export interface PersonChoice {
  user_id: string
  drug_user: Id
  address: Partial<AddressRecord>
  user_info: Partial<Pick<FamilyMember, 'phone' | 'name' | 'id_card' | 'sex' | 'age'>>
  drug_user_info: FamilyMember & { address: Partial<AddressRecord> }
}

/** One choice of a medical-history question. */
export interface HistoryOption {
  value: string
}
