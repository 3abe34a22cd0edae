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
  /** The agreed price of the whole order ("一口价"). */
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

/** What the customer's page holds of a health table, and sends back when it is confirmed. */
export interface TableForm {
  name: string
  id_card: string
  sex: string
  birthday: string
  /** Seconds since the epoch; an answer may count milliseconds. */
  birth_date?: number
  age: number | ''
  phone: string
  region: string
  relation: number
  replenish: string
  diagnosis: string
  /** The customer fills in the medication person. */
  userFix: boolean
  quote_id: Id
  quote_is_rx: boolean
  custom_quote_set: boolean
  quotes: ArchiveQuote[]
  doctor_id?: Id
  doctor_seat_no?: string
  pay_method: MedicinePayMethod | ''
  deposit: Yuan
}

/** A health table as the server answers it. */
export interface ShareTableInfo extends Partial<TableForm> {
  id?: Id
  info_json?: string
  quote_num?: number
  address?: Partial<DeliveryAddress> | null
  /** The signed-in account is the table's customer. */
  is_customer?: boolean
  /** "expired" once it can no longer be filled in. */
  status?: string
  order_id?: Id
  /** 0 when the order has been transferred. */
  task_id?: number
  pharmacy_id?: Id
}

export interface TableConfirmation extends Omit<TableForm, 'sex'> {
  id: Id
  sex?: string
  info_json: string
  address: DeliveryAddress | null
}
