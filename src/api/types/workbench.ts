import type { Yuan } from '@/utils/money'
import type { Id } from './common'
import type { OrderMedicine, QuoteLine } from './order'

export type RecipeStatus = '' | 'pending' | 'approved' | 'rejected'

export type Verdict = 'approved' | 'rejected'

/** The doctor account behind a seat of the web-chat console. */
export interface SeatDoctor {
  id: Id
  token: string
  expires_at?: number
}

export interface RecipeMedicine extends OrderMedicine {
  recipe_dosage?: string
  /** The count printed on the prescription. */
  recipe_num?: number
}

/** A pharmacy's quote with its medicine. */
export interface QuoteWithMedicine {
  id: number
  pharmacy_id?: Id
  price?: Yuan
  medicine?: RecipeMedicine | null
}

export interface RecipePackageItem {
  /** The id of the item's quote. */
  id?: Id
  num?: number
  medicine?: RecipeMedicine | null
}

export interface RecipeLine extends QuoteLine {
  /** A medicine, or with `is_set` a package. */
  quote?: {
    pharmacy_id?: Id
    medicine?: RecipeMedicine | null
    is_set?: boolean
    set_items?: RecipePackageItem[] | null
  } | null
}

/** What a package item lacks is sent as empty text. */
export interface PrescribedMedicine {
  num: number | ''
  quote_id: Id
  dosage: string
}

export interface RecipeDecision {
  id: Id
  action: Verdict
  seat_no: string
  /** The diagnosis. */
  info: string
  advice: string
  medicines: PrescribedMedicine[]
  /** With an approval only. */
  recipe_image_id?: Id
  /** With a refusal only. */
  invalid_reason?: string
}

/** A diagnosis that a doctor has saved for reuse. */
export interface CommonDiagnosis {
  id: Id
  value: string
}

/** A health information form that waits for an agent's review, or has had it. */
export interface ShareReviewRecord {
  /** "pending" until it is decided. */
  review_status?: string
  review_suggestion?: string
  /** A list of `HealthQuestion` as JSON text. */
  info_json?: string | null
}

export interface ChatCardTag {
  label: string
  /** What the tag opens in the console; empty for nothing. */
  url: string
  focusIframe: string
  showRange: 'seats' | 'visitor' | 'all'
}

/** What a page posts to the console that frames it. */
export interface AgentChatCard {
  showCardInfoMsg: '1'
  title: string
  sub_title?: string
  img: string
  other_title_one?: string
  target?: ''
  tags?: ChatCardTag[]
}

/** A text that the server passes to the visitor's side of a chat. */
export interface UserJumpEcho {
  session_id: string
  message: string
}
