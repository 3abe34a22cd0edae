import type { DeliveryAddress } from './address'
import type { Id, PageParams } from './common'

/** Somebody whom a representative looks after. */
export interface MemberRecord {
  id: Id
  code?: string
  /** Empty until the member has been identified. */
  name?: string
  phone?: string
  sex?: string
  age?: number
  id_card?: string
  register_date?: string | number
  address?: Partial<DeliveryAddress> | null
  /** The `phone_user_id` of the representative who owns the member. */
  sharer_id?: Id
  sharer_name?: string
  /** The user id of the bound WeChat customer; empty or 0 while there is none. */
  customer_id?: Id
  customer_code?: Id
}

export interface MemberBody extends Pick<MemberRecord, 'name' | 'phone' | 'id_card' | 'address'> {
  /** Empty for a new member. */
  id: Id
}

export interface MemberListParams extends Partial<PageParams> {
  search?: string
  pharmacy_id?: Id
  /** A representative's `id` or `phone_user_id`; empty for everybody. */
  customer_service_user_id?: Id
}

/** A shared health table with what has come of it. */
export interface MemberShareRecord {
  id: Id
  sharer?: string
  sale_customer_name?: string
  sharer_date?: string
  status?: string
  quote_set_name?: string
  order?: { id?: Id; code?: string; status?: string } | null
  recipe?: { code?: string; status?: string; doctor?: string; image?: string } | null
}
