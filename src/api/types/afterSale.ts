/*
 * Data shapes for returning goods: what an order still lets go back, the application claiming it,
 * and the parcel carrying it.
 */
import type { Yuan } from '@/utils/money'
import type { Id } from './common'
import type { OrderLine } from './order'

export interface ReturnableGoods {
  /**
   * May be missing or null, so a reader needs a fallback before looping.
   */
  items?: OrderLine[] | null
  can_refund_online_pay_amount?: Yuan
}

export type RefundMethod = 'original_refund' | 'return_source' | 'offline_refund'

export interface AfterSaleApplication {
  order_id: Id
  pharmacy_id?: Id
  reason?: string
  other_reason: string
  medicines: { quote_id?: Id; num: number }[]
  return_method: RefundMethod
  /** In yuan, as the customer typed it. */
  price: string
  remark?: string
  images: Id[]
}

export interface ReturnShipment {
  /**
   * Kept as text, so leading zeros and letters survive.
   */
  express_number: string
  /** 0 when the goods never reached the customer. */
  express_company_id: number
}

export interface ExpressCompany {
  id: Id
  name: string
}
