import { entry } from './entry'

/** The purchase list. */
export const cartApi = {
  getCartList: entry({ method: 'get', url: '/api/v1/mp/user/cart', requireAuth: true, loading: true }),

  addCart: entry({ method: 'post', url: '/api/v1/mp/user/cart', requireAuth: true }),

  editCart: entry({ method: 'put', url: '/api/v1/mp/user/cart/:id', requireAuth: true }),

  delCarts: entry({ method: 'delete', url: '/api/v1/mp/user/cart', requireAuth: true }),
}
