import type { Yuan } from '@/utils/money'
import type { Id } from './common'
import type { QuoteLine } from './order'
import type { RecipeLine, RecipeStatus } from './workbench'

export interface DoctorRecord {
  id: Id
  name: string
  portrait?: string
  /** 1 while the doctor is online. */
  online?: number
  /** The default doctor has this in place of `online`. */
  is_online?: boolean
  rank?: string
  department?: string
  hospital?: { name?: string; prescrip_seal?: string } | null
  address?: string
  expertise?: string
  profile?: string
  rating?: number
  recipe_num?: number
  avg_reply_time?: string
  consult_fee?: Yuan
  /** The doctor's seat in the web chat. */
  seat_no?: string
  /** The picture of the doctor's signature. */
  signature?: string
  /** The number of the practising certificate. */
  qcc?: string
  /** The advice with which a new prescription starts. */
  advice?: string
}

/** A request for a prescription and, once a doctor has approved it, the prescription. */
export interface RecipeRecord {
  id: Id
  status?: RecipeStatus
  /** The order that was created with it. */
  order_id?: Id
  family_member_id?: Id
  medicines?: RecipeLine[] | null
  /** Customer service has changed the package. */
  custom_quote_set?: boolean
  diagnosis?: string
  /** Above 0 when a health information form came with the request. */
  customer_info_id?: number
  /** The customer's proofs of the diagnosis. */
  images?: string[] | null
  pharmacy_name?: string
  recipe_image?: string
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

/** A doctor's request for the products of a health archive. */
export interface ArchiveRecipeRequest extends Partial<Omit<RecipeRequest, 'medicines'>> {
  medicines: QuoteLine[]
  customer_info_id?: number
}

/** A request that also creates its order: that of a confirmed health table, or of a product link. */
export interface OrderRecipeRequest extends ArchiveRecipeRequest {
  address_id?: Id
  student_id?: Id
  replenish?: string
  product_link_id?: Id
}

export interface ConsultationRecord {
  id: Id
  doctor_id?: Id
  family_member_id?: Id
  is_pay?: boolean
}

/** What the chat of a paid consultation is opened with. */
export interface ConsultationVisit {
  seat_no: string
  record_id: Id
  skill_group_id: Id
}

/** What the customer has been asked to pay for. */
export interface UnopenedConsultation {
  member_id: Id
  record_id: Id
  /** Until then WeChat may still take the money, in milliseconds since the epoch. 0 if it cannot. */
  payable_until: number
  /** It has led to the chat's page, which may have left again. */
  entered?: boolean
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
