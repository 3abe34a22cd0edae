import type { Yuan } from '@/utils/money'
import type { AddressRecord } from './address'
import type { Id, PageParams } from './common'
import type { MedicineSummary } from './medicine'

/** One quote, or one package, and its quantity. */
export interface QuoteLine {
  quote_id: number
  num: number
}

export interface OrderMedicine extends MedicineSummary {
  category_1?: string
}

/** A medicine, or with `is_set` a package. `id` is that of the quote or the package. */
export interface OrderLine {
  id?: Id
  price?: Yuan
  num?: number
  medicine?: OrderMedicine | null

  is_set?: boolean
  title?: string
  desc?: string
  image?: string
  make_recipe?: boolean
  medicine_set?: { id: Id; title?: string; desc?: string; images?: string[] | null } | null
  set_items?: OrderLine[] | null
}

export type MedicinePayMethod = 'online' | 'deposit' | 'intention_deposit' | 'cod'

/** A medicine order, its preview or its after-sale row. Each endpoint sends its own choice of the fields. */
export interface MedicineOrderRecord {
  id?: Id
  order_id?: Id
  order_code?: string
  order_time?: string
  date_created?: string
  account?: string
  remark?: string

  /** The text to show for `order_status`. */
  status?: string
  order_status?: number
  pay_status?: number
  delivery_status?: number
  delivery_status_str?: string
  pay_method?: MedicinePayMethod

  items?: OrderLine[] | null
  total_num?: number
  item_num?: number
  set_num?: number
  custom_quote_set?: boolean

  amount?: Yuan
  total_price?: Yuan
  premium_reduce_price?: Yuan
  shipping_charges?: Yuan
  online_pay_amount?: Yuan
  cash_on_delivery_amount?: Yuan

  address?: Partial<AddressRecord> | null
  express_company?: string
  express_number?: string

  pharmacy_id?: Id
  pharmacy_name?: string
  pharmacy_phone?: string
  pharmacy_announcement?: string
  customer_service?: { name?: string } | null
  manage?: { name?: string } | null
  /** The pharmacy's detail only. */
  marketing_manager?: { name?: string } | null
  customer?: { name?: string } | null
  pharmacy?: { id?: Id } | null
  cash_on_delivery?: boolean
  can_confirm_user_order?: boolean

  recipe_id?: Id
  recipe_status?: '' | 'approved' | 'pending' | 'rejected'
  recipe_image?: string
  family_member_id?: Id
  doctor_id?: Id
  doctor_seat_no?: string

  can_after_sale?: boolean
  can_emit_express?: boolean
  after_sales_order_id?: Id
  return_address?: Partial<AddressRecord> | null
  /** After-sale rows only. */
  status_str?: string
  source_order_code?: string
}

export type OrderSearchField = 'order_code' | 'pharmacy_name' | 'source_order_code'

export interface OrderSearchParams extends PageParams {
  search: string
  search_field: OrderSearchField
}

export interface OrderPreviewParams {
  medicines: QuoteLine[]
  recipe_id?: Id
  customer_info_id?: number
  live_id?: Id
}

/** Confirms the order `order_id`, or without one places an order for `medicines`. */
export interface OrderConfirmation {
  order_id?: Id
  address?: Partial<AddressRecord> | null
  remark?: string
  medicines?: QuoteLine[]
  recipe_id?: number
  live_id?: Id
  cart_ids?: number[]
}

/** An order that staff place for a trainee. */
export interface BehalfOrderBody {
  sale_customer_id: number
  address: Omit<AddressRecord, 'id'>
  /** Empty for a package that has none. */
  pay_method: MedicinePayMethod | ''
  deposit: Yuan
  agent_buy: true
  amount: Yuan
  student_id: number
  /** The lines of a cart carry their price. */
  medicines: (QuoteLine & { price?: Yuan })[]
  need_customer_confirm: boolean
}

export interface RefundReason {
  id: Id
  reason: string
}

export interface ExpressTrace {
  logistics_status?: string
  time?: string
  desc?: string
}

export interface ExpressDetail {
  logistics_status_desc?: string
  logistics_company_name?: string
  mail_no?: string
  /** Oldest first. */
  traces?: ExpressTrace[] | null
}

export interface ProductLinkOrder extends OrderConfirmation {
  source_product_link: true
  agent_buy: false
  need_customer_confirm: false
  student_id: null
  amount: number
}
