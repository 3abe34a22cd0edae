import type { Fen } from '@/utils/money'
import type { AddressRecord } from './address'
import type { Id, PageParams } from './common'
import type { MedicineOrderRecord } from './order'

/** A medicine order as `getStoreDetail` sends it: the receiver's fields lie beside the street. */
export interface StoreOrderDetail
  extends Omit<MedicineOrderRecord, 'address'>, Partial<Pick<AddressRecord, 'name' | 'phone' | 'region' | 'address'>> {}

export interface StoreOrderParams extends PageParams {
  pharmacy_id: Id
  order_status: string
  search: string
}

export interface ShipRequest {
  express_number: string
  express_company: string
  /** "sf" has the server order the waybill from SF Express. */
  method: 'sf' | 'manual'
  /** In grams and cubic centimetres. */
  weight_volumes: { quote_id?: Id; weight: number; volume: number }[]
}

export interface SalesTeam {
  /** The id of the team's manager. */
  id: Id
  team_name?: string
  name?: string
  phone?: string
  customer_service_count?: number
  date_created?: string
}

export type TeamMember = Pick<SalesTeam, 'id' | 'name' | 'phone' | 'date_created'>

export interface TeamKey {
  pharmacy_id: Id
  manager_id: Id
}

export interface RedPacketRechargeRequest extends TeamKey {
  amount: Fen
  pay_method: 'yop_wechat_link' | 'yop_alipay_tutelage'
  return_schema?: string
}

export interface DeskFilter {
  /** "all", "verified", "unverified" or empty. */
  pickup_status: string
  store_id: string
  store_code: string
  order_code: string
  phone: string
}

export interface WriteOffRecord {
  id: Id
  order_code?: string
  store_name?: string
  buyer_phone?: string
  date_created?: string
  /** "pickup_code" for a typed code; anything else is a scan. */
  verify_method?: string
  result?: string
  fail_reason?: string
}

/** The dashboard's answers, by field. A figure may come as a text. */
export type Figures = Record<string, number | string | null | undefined>

export interface StatisticsPeriod {
  pharmacy_id: Id
  start_time: string
  end_time: string
}
