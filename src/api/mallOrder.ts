import { entry } from './entry'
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
  getMallOrderList: entry<PageParams & { order_status?: string; search?: string }, MallOrderRecord[]>({
    method: 'get',
    url: '/api/v1/mall/order',
    requireAuth: true,
    loading: true,
  }),

  getMallOrderDetail: entry<{ id: Id }, MallOrderRecord>({
    method: 'get',
    url: '/api/v1/mall/order/:id',
    requireAuth: true,
    loading: true,
    reload: true,
  }),

  getMallStoreAddress: entry<{ live_id: Id }, PickupStoreAddress>({
    method: 'get',
    url: '/api/v1/mall/user/store/address',
    requireAuth: true,
  }),

  createMallUserOrder: entry<MallOrderRequest, { id?: Id; order_id?: Id }>({
    method: 'post',
    url: '/api/v1/mall/order',
    requireAuth: true,
    loading: true,
  }),

  getMallUserPayMethods: entry<{ product_id: Id }, { pay_methods?: string }>({
    method: 'get',
    url: '/api/v1/mall/user/pharmacy/pay_methods',
    isAuth: true,
  }),

  payMallOrder: entry<{ id: Id; pay_provider: string }, PaymentAnswer>({
    method: 'post',
    url: '/api/v1/mall/order/:id/pay',
    requireAuth: true,
    loading: true,
  }),

  cancelMallOrderByUser: entry<{ id: Id; reason: string }>({
    method: 'put',
    url: '/api/v1/mall/order/:id/cancel/user',
    requireAuth: true,
    loading: true,
  }),

  receiveMallOrder: entry<{ id: Id }>({
    method: 'put',
    url: '/api/v1/mall/order/:id/receive',
    requireAuth: true,
    loading: true,
  }),

  reviewMallOrder: entry<{ id: Id; items: MallItemReview[] }>({
    method: 'post',
    url: '/api/v1/mall/order/:id/review',
    requireAuth: true,
    loading: true,
  }),

  getAfterSaleList: entry<PageParams & { search?: string }, MallAfterSaleRecord[]>({
    method: 'get',
    url: '/api/v1/mall/order/aftersale',
    requireAuth: true,
    loading: true,
  }),

  getAfterSaleDetail: entry<{ aid: Id }, MallAfterSaleRecord>({
    method: 'get',
    url: '/api/v1/mall/order/aftersale/:aid',
    requireAuth: true,
  }),

  createMallAfterSale: entry<MallAfterSaleRequest>({
    method: 'post',
    url: '/api/v1/mall/order/aftersale',
    requireAuth: true,
    loading: true,
  }),

  shipReturnMallAfterSale: entry<{ aid: Id; express_company: string; express_number: string }>({
    method: 'put',
    url: '/api/v1/mall/order/aftersale/:aid/ship_return',
    requireAuth: true,
    loading: true,
  }),

  cancelMallAfterSale: entry<{ aid: Id }>({
    method: 'put',
    url: '/api/v1/mall/order/aftersale/:aid/cancel',
    requireAuth: true,
    loading: true,
  }),

  // Path not confirmed with the server yet.
  closeMallAfterSale: entry({
    method: 'put',
    url: '/api/v1/mall/order/aftersale/:aid/close',
    requireAuth: true,
    loading: true,
  }),
}
