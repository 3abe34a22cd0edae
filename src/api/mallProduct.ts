import { entry } from './entry'
import type { Id } from './types/common'
import type { MarketingCoupon } from './types/liveMarketing'
import type { MallProductRecord } from './types/mallProduct'

/** Consumer products, their place on a live's shelf, and coupons. */
export const mallProductApi = {
  getMallUserProduct: entry({ method: 'get', url: '/api/v1/mall/user/product', isAuth: true, loading: true }),

  getMallUserProductDetail: entry<{ id: Id }, MallProductRecord | MallProductRecord[]>({
    method: 'get',
    url: '/api/v1/mall/user/product/:id',
    isAuth: true,
    loading: true,
    reload: true,
  }),

  getMallProduct: entry({ method: 'get', url: '/api/v1/mall/product', isAuth: true }),

  postMallProductLiveShelf: entry({ method: 'post', url: '/api/v1/mall/product/live/:live_id/product', isAuth: true }),

  postMallProductLiveTop: entry({
    method: 'post',
    url: '/api/v1/mall/product/live/:live_id/product/:product_id/top',
    isAuth: true,
  }),

  patchMallProductLiveOnline: entry({
    method: 'patch',
    url: '/api/v1/mall/product/live/:live_id/product/:product_id/online',
    isAuth: true,
  }),

  patchMallProductLiveScreen: entry({
    method: 'patch',
    url: '/api/v1/mall/product/live/:live_id/product/:product_id/screen',
    isAuth: true,
  }),

  getMallUserCouponMy: entry({
    method: 'get',
    url: '/api/v1/mall/user/coupon/my',
    requireAuth: true,
    isAuth: true,
    loading: true,
  }),

  getMallUserCouponAvailable: entry({ method: 'get', url: '/api/v1/mall/user/coupon/available', isAuth: true }),

  getMallMarketingCouponDetail: entry<{ id: Id }, MarketingCoupon>({
    method: 'get',
    url: '/api/v1/mall/marketing/coupon/:id',
    isAuth: true,
  }),
}
