import { entry, signed } from './entry'
import type { Id, PageParams } from './types/common'
import type {
  MallAfterSaleRecord,
  MallAfterSaleRequest,
  MallItemReview,
  MallOrderRecord,
  MallOrderRequest,
  PickupStoreAddress,
} from './types/mallOrder'
import type { PaymentAnswer } from './types/payment'

/** A customer's orders of consumer products and their after-sale. */
export const mallOrderApi = {
  getMallOrderList: signed<PageParams & { order_status?: string; search?: string }, MallOrderRecord[]>(
    'get /api/v1/mall/order',
    { loading: true },
  ),

  getMallOrderDetail: signed<{ id: Id }, MallOrderRecord>('get /api/v1/mall/order/:id', {
    loading: true,
    reload: true,
  }),

  getMallStoreAddress: signed<{ live_id: Id }, PickupStoreAddress>('get /api/v1/mall/user/store/address'),

  createMallUserOrder: signed<MallOrderRequest, { id?: Id; order_id?: Id }>('post /api/v1/mall/order', {
    loading: true,
  }),

  getMallUserPayMethods: entry<{ product_id: Id }, { pay_methods?: string }>({
    method: 'get',
    url: '/api/v1/mall/user/pharmacy/pay_methods',
    isAuth: true,
  }),

  payMallOrder: signed<{ id: Id; pay_provider: string }, PaymentAnswer>('post /api/v1/mall/order/:id/pay', {
    loading: true,
  }),

  cancelMallOrderByUser: signed<{ id: Id; reason: string }>('put /api/v1/mall/order/:id/cancel/user', {
    loading: true,
  }),

  receiveMallOrder: signed<{ id: Id }>('put /api/v1/mall/order/:id/receive', { loading: true }),

  reviewMallOrder: signed<{ id: Id; items: MallItemReview[] }>('post /api/v1/mall/order/:id/review', { loading: true }),

  getAfterSaleList: signed<PageParams & { search?: string }, MallAfterSaleRecord[]>(
    'get /api/v1/mall/order/aftersale',
    { loading: true },
  ),

  getAfterSaleDetail: signed<{ aid: Id }, MallAfterSaleRecord>('get /api/v1/mall/order/aftersale/:aid'),

  createMallAfterSale: signed<MallAfterSaleRequest>('post /api/v1/mall/order/aftersale', { loading: true }),

  shipReturnMallAfterSale: signed<{ aid: Id; express_company: string; express_number: string }>(
    'put /api/v1/mall/order/aftersale/:aid/ship_return',
    { loading: true },
  ),

  cancelMallAfterSale: signed<{ aid: Id }>('put /api/v1/mall/order/aftersale/:aid/cancel', { loading: true }),

  // Path not confirmed with the server yet.
  closeMallAfterSale: signed('put /api/v1/mall/order/aftersale/:aid/close', { loading: true }),
}
