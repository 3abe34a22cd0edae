import { entry } from './entry'

/** Delivery addresses and regions. */
export const addressApi = {
  userAddressList: entry({ method: 'get', url: '/api/v1/mp/user/address', requireAuth: true }),

  getAddressDetail: entry({ method: 'get', url: '/api/v1/mp/user/address/:id', requireAuth: true }),

  // Callers pass `_method: 'POST'` to create an address.
  userAddress: entry({ method: 'put', url: '/api/v1/mp/user/address', requireAuth: true }),

  deleteAddress: entry({ method: 'delete', url: '/api/v1/mp/user/address/:id', requireAuth: true }),

  autoCheck: entry({ method: 'get', url: '/api/v1/mp/user/address/discern', requireAuth: true }),

  getProvince: entry({ method: 'get', url: '/api/v1/mp/cms/province' }),
}
