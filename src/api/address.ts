import { entry, signed } from './entry'
import type { AddressFields, AddressRecord, DeliveryAddress, Region } from './types/address'
import type { Id, NoParams } from './types/common'

/** Delivery addresses and regions. */
export const addressApi = {
  userAddressList: signed<NoParams, AddressRecord[]>('get /api/v1/mp/user/address'),

  getAddressDetail: signed<{ id: Id }, AddressRecord>('get /api/v1/mp/user/address/:id'),

  // Callers pass `_method: 'POST'` to create an address.
  userAddress: signed<AddressFields & { id?: number }>('put /api/v1/mp/user/address'),

  deleteAddress: signed<{ id: number }>('delete /api/v1/mp/user/address/:id'),

  autoCheck: signed<{ address: string }, Partial<DeliveryAddress>>('get /api/v1/mp/user/address/discern'),

  getProvince: entry<{ city_code?: Id; district_code?: Id }, Region[]>({
    method: 'get',
    url: '/api/v1/mp/cms/province',
  }),
}
