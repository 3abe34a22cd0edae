import { signed } from './entry'
import type { CartGroup, CartRow } from './types/cart'
import type { NoParams } from './types/common'
import type { QuoteLine } from './types/order'

/** The purchase list. */
export const cartApi = {
  getCartList: signed<NoParams, CartGroup[]>('get /api/v1/mp/user/cart', { loading: true }),

  addCart: signed<QuoteLine>('post /api/v1/mp/user/cart'),

  editCart: signed<Pick<CartRow, 'id' | 'num' | 'is_selected'>>('put /api/v1/mp/user/cart/:id'),

  delCarts: signed<NoParams>('delete /api/v1/mp/user/cart'),
}
