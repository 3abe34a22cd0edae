import { entry } from './entry'
import type { PageParams } from './types/common'
import type { MallAfterSaleRecord, MallOrderRecord } from './types/mallOrder'

/** A customer's orders of consumer products and their after-sale. */
export const mallOrderApi = {
  getMallOrderList: entry<PageParams & { order_status?: string; search?: string }, MallOrderRecord[]>({
    method: 'get',
    url: '/api/v1/mall/order',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  getMallOrderDetail: entry({
    method: 'get',
    url: '/api/v1/mall/order/:id',
    requireAuth: true,
    isAuth: true,
    loading: true,
    reload: true,
  }),

  getMallStoreAddress: entry({ method: 'get', url: '/api/v1/mall/user/store/address', requireAuth: true }),

  createMallUserOrder: entry({
    method: 'post',
    url: '/api/v1/mall/order',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  getMallUserPayMethods: entry({ method: 'get', url: '/api/v1/mall/user/pharmacy/pay_methods', isAuth: true }),

  payMallOrder: entry({
    method: 'post',
    url: '/api/v1/mall/order/:id/pay',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  cancelMallOrderByUser: entry({
    method: 'put',
    url: '/api/v1/mall/order/:id/cancel/user',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  receiveMallOrder: entry({
    method: 'put',
    url: '/api/v1/mall/order/:id/receive',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  reviewMallOrder: entry({
    method: 'post',
    url: '/api/v1/mall/order/:id/review',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  getAfterSaleList: entry<PageParams & { search?: string }, MallAfterSaleRecord[]>({
    method: 'get',
    url: '/api/v1/mall/order/aftersale',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  getAfterSaleDetail: entry({ method: 'get', url: '/api/v1/mall/order/aftersale/:aid', requireAuth: true }),

  createMallAfterSale: entry({
    method: 'post',
    url: '/api/v1/mall/order/aftersale',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  shipReturnMallAfterSale: entry({
    method: 'put',
    url: '/api/v1/mall/order/aftersale/:aid/ship_return',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  cancelMallAfterSale: entry({
    method: 'put',
    url: '/api/v1/mall/order/aftersale/:aid/cancel',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  // Path not confirmed with the server yet.
  closeMallAfterSale: entry({
    method: 'put',
    url: '/api/v1/mall/order/aftersale/:aid/close',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),
}
