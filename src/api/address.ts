import { entry } from './entry'
import type { AddressFields, AddressRecord, DeliveryAddress, Region } from './types/address'
import type { Id, NoParams } from './types/common'

/** Delivery addresses and regions. */
export const addressApi = {
  userAddressList: entry<NoParams, AddressRecord[]>({
    method: 'get',
    url: '/api/v1/mp/user/address',
    requireAuth: true,
  }),

  getAddressDetail: entry<{ id: Id }, AddressRecord>({
    method: 'get',
    url: '/api/v1/mp/user/address/:id',
    requireAuth: true,
  }),

  // Callers pass `_method: 'POST'` to create an address.
  userAddress: entry<AddressFields & { id?: number }>({
    method: 'put',
    url: '/api/v1/mp/user/address',
    requireAuth: true,
  }),

  deleteAddress: entry<{ id: number }>({ method: 'delete', url: '/api/v1/mp/user/address/:id', requireAuth: true }),

  autoCheck: entry<{ address: string }, Partial<DeliveryAddress>>({
    method: 'get',
    url: '/api/v1/mp/user/address/discern',
    requireAuth: true,
  }),

  getProvince: entry<{ city_code?: Id; district_code?: Id }, Region[]>({
    method: 'get',
    url: '/api/v1/mp/cms/province',
  }),
}
