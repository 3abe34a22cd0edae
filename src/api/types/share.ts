import type { Yuan } from '@/utils/money'
import type { DeliveryAddress } from './address'
import type { Id } from './common'
import type { MedicinePayMethod } from './order'

/** A package or a single product of an archive, with its count. */
export interface ArchiveQuote {
  quote_id: Id
  num: number
}

/** What staff have assembled for a customer, to be shared for confirmation or stored as a health archive. */
export interface ShareTable {
  /** The package. */
  quote_id?: Id
  quote_num?: number
  quote_is_rx?: boolean
  /** The one-price. */
  price?: Yuan
  pay_method?: MedicinePayMethod
  deposit?: Yuan
  /** The customer's member record. */
  sale_customer_id: Id
  family_member_id: Id
  relation: number
  /** The customer names the medication person and answers the questions. */
  is_manual?: boolean
  student_id?: Id
  /** A list of `HealthQuestion` as JSON text, or empty. */
  info_json: string
  /** Sends an archive to the doctor for review. */
  share_doctor?: boolean
  doctor_id?: number
  address: DeliveryAddress | null
  /** The sign data of an archive: a list of `SignQuestion` as JSON text. */
  health_json?: string | null
  custom_quote_set?: boolean | null
  /** The products of an archive; null when it has none. */
  quotes?: ArchiveQuote[] | null
}
