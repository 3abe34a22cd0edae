import { entry } from './entry'
import type { CartGroup, CartRow } from './types/cart'
import type { NoParams } from './types/common'
import type { QuoteLine } from './types/order'

/** The purchase list. */
export const cartApi = {
  getCartList: entry<NoParams, CartGroup[]>({
    method: 'get',
    url: '/api/v1/mp/user/cart',
    requireAuth: true,
    loading: true,
  }),

  addCart: entry<QuoteLine>({ method: 'post', url: '/api/v1/mp/user/cart', requireAuth: true }),

  editCart: entry<Pick<CartRow, 'id' | 'num' | 'is_selected'>>({
    method: 'put',
    url: '/api/v1/mp/user/cart/:id',
    requireAuth: true,
  }),

  delCarts: entry<NoParams>({ method: 'delete', url: '/api/v1/mp/user/cart', requireAuth: true }),
}
