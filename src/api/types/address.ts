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
