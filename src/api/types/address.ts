import type { Id } from './common'

export interface AddressRecord {
  id: Id
  name: string
  phone: string
  /** Province, city and district, joined. */
  region: string
  address: string
  is_default?: boolean
}

export type AddressFields = Omit<AddressRecord, 'id'>

export type DeliveryAddress = Omit<AddressFields, 'is_default'>

/** A province, a city or a district. */
export interface Region {
  id: Id
  name: string
  /** Sent to fetch the regions within this one. */
  code: Id
}
