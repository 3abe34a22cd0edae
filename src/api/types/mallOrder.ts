/*
 * Describes the mall's orders and after-sale cases as the server sends them, and the bodies sent
 * back to place an order, review a line or open a case. What is received has optional fields
 * throughout, so a reader must cope with any of them being absent, while the request bodies make
 * most of theirs required. Nothing here runs or converts values, so turning a received record into
 * a request is left to the caller.
 */
import type { Fen } from '@/utils/money'
import type { Id } from './common'

export type MallOrderStatus =
  | 'pending_payment'
  | 'pending_confirm'
  | 'pending_review'
  | 'pending_shipment'
  | 'partial_shipped'
  | 'shipped'
  | 'pending_pickup'
  | 'pending_delivery'
  | 'pending_verification'
  | 'pending_evaluation'
  | 'completed'
  | 'closed'
  | 'refunding'

/**
 * The values `pending_review`, `refunding`, `completed` and `closed` also belong to
 * `MallOrderStatus`, so a bare status string does not tell an order from an after-sale case.
 */
export type MallAfterSaleStatus =
  | 'pending_review'
  | 'approved'
  | 'rejected'
  | 'return_shipping'
  | 'return_received'
  | 'refunding'
  | 'exchange_shipping'
  | 'completed'
  | 'canceled'
  | 'closed'

export type MallAfterSaleType = 'refund' | 'return_refund' | 'exchange'

export type MallDelivery = 'dropshipping' | 'self_pickup'

/**
 * Product facts nested in an order line; name, cover, spec text, code and prices can therefore
 * turn up here or on the line itself.
 */
interface MallItemProduct {
  name?: string
  product_name?: string
  cover?: string
  image?: string
  spec_text?: string
  code?: string
  sale_price?: Fen
  price?: Fen
}

/** A line as the server sends it; `toMallOrderItemView` reads it. */
export interface MallOrderItem {
  id?: Id
  order_item_id?: Id
  product_id?: Id
  spec_detail_id?: Id | null
  product_name?: string
  product_cover?: string
  cover?: string
  spec_text?: string
  code?: string
  sale_price?: Fen
  price?: Fen
  quantity?: number
  return_quantity?: number
  total_amount?: Fen
  product?: MallItemProduct | null
  product_info?: MallItemProduct | null
}

export interface MallOrderRecord {
  id?: Id
  order_id?: Id
  order_code?: string
  /** Mostly a `MallOrderStatus`; lists also send other spellings. */
  order_status?: string
  status_str?: string
  status_logs?: { remark?: string }[] | null
  date_created?: string
  created_at?: string
  comment?: string
  has_ongoing_after_sale?: boolean

  items?: MallOrderItem[] | null
  item_num?: number
  pay_method?: string
  amount?: Fen
  discount_amount?: Fen
  coupon_discount?: Fen
  paid_amount?: Fen
  payableAmount?: Fen

  delivery_by?: MallDelivery
  name?: string
  phone?: string
  region?: string
  /**
   * Either the text itself or an object around it. Test for null before reading the object, since
   * `typeof null` is also "object".
   */
  address?: string | { address?: string } | null
  shipments?: { id?: Id; express_company?: string; express_number?: string }[] | null

  pharmacy_name?: string
  store_name?: string
  store_code?: string
  store_region?: string
  store_address?: string
  pickup_code?: string
  pickup_qrcode_url?: string
  pickup_status?: 'pending_notify' | 'pending_pickup' | 'verified'
  /** 0 or 1. */
  notified_pickup?: number | string
  verifier_name?: string
}

export interface MallAfterSaleRecord {
  id?: Id
  after_sale_no?: string
  /** Mostly a `MallAfterSaleStatus`. */
  status?: string
  type?: MallAfterSaleType
  date_created?: string
  reason?: string
  description?: string
  evidence?: string[] | null
  contact?: string
  refund_amount?: Fen
  refund_target?: string

  order_id?: Id
  order_no?: string
  source_order_no?: string
  order_phone?: string
  order_created_at?: string
  order_date_created?: string
  /**
   * The status of the order, whereas `status` is that of the after-sale case.
   */
  order_status?: string
  order_shipment_status?: string
  applied_order_status?: string
  order_item?: MallOrderItem | null
  order?: { delivery_by?: MallDelivery } | null
  delivery_by?: MallDelivery
  discount_amount?: Fen
  paid_amount?: Fen
}

/** It carries no amount: the server prices the order. */
export interface MallOrderRequest {
  pay_method: 'online_pay'
  delivery_by: MallDelivery
  name: string
  phone: string
  region?: string
  address?: string
  comment: string
  /**
   * Ids are numbers here, but `CivilianOrderDraft` holds `product_id` as a string and marks a
   * missing spec with null. Convert the first, and leave `spec_detail_id` out instead of passing
   * null.
   */
  items: { product_id: number; spec_detail_id?: number; quantity: number }[]
  user_coupon_id?: number
  live_id?: string
}

/** A coupon that the server finds usable for a product: a fixed amount off, whatever its type. */
export interface MallCoupon {
  user_coupon_id?: Id
  name?: string
  type?: string
  discount_amount?: Fen
  threshold?: Fen
  expired_at?: string
}

export interface PickupStoreAddress {
  region?: string
  address?: string
}

export interface MallItemReview {
  order_item_id: Id
  rating: number
  content: string
}

export interface MallAfterSaleRequest {
  order_id: number
  order_item_id?: Id
  type: MallAfterSaleType
  reason: string
  description: string
  evidence: string[]
  /**
   * The count is `num` here but `quantity` in `MallOrderItem`, so order lines cannot be passed on
   * unchanged.
   */
  items: { id?: Id; num: number }[]
}
