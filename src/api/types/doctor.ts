import type { Yuan } from '@/utils/money'
import type { Id } from './common'
import type { QuoteLine } from './order'

export interface DoctorRecord {
  id: Id
  name: string
  portrait?: string
  /** 1 while the doctor is online. */
  online?: number
  rank?: string
  department?: string
  hospital?: { name?: string } | null
  address?: string
  expertise?: string
  profile?: string
  rating?: number
  recipe_num?: number
  avg_reply_time?: string
  consult_fee?: Yuan
  /** The doctor's seat in the web chat. */
  seat_no?: string
}

export interface RecipeRecord {
  id: Id
  family_member_id?: Id
  medicines?: QuoteLine[] | null
}

/** A line that a doctor is asked to prescribe. */
export interface InquiryMedicine extends QuoteLine {
  /** Null for a package. */
  is_rx: boolean | null
  /** False for a package. */
  is_gongyu: boolean
}

export interface RecipeRequest {
  family_member_id: Id
  /** Diseases, separated by commas. */
  diagnosis: string
  image_ids: Id[]
  medicines: InquiryMedicine[]
  cart_ids?: number[]
}

export interface ConsultationRecord {
  id: Id
  doctor_id?: Id
  family_member_id?: Id
  is_pay?: boolean
}

/** A doctor's seat that has been paid for the rest of that day. */
export interface PaidSeatMark {
  seat_no: string
  /** Milliseconds since the epoch. */
  timestamp: number
}

export interface DoctorReservation {
  doctor_id: Id
  owner_id?: Id
  phone: string
  message: string
}
