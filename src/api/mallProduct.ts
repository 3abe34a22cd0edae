import { entry, signed } from './entry'
import type { Id } from './types/common'
import type { MarketingCoupon } from './types/liveMarketing'
import type { LiveProductKey, LiveProductList, LiveProductQuery, PharmacyProductQuery } from './types/liveProduct'
import type { CouponList, CouponStatus, MyCoupon } from './types/coupon'
import type { MallCoupon } from './types/mallOrder'
import type { MallProductRecord } from './types/mallProduct'

/** Consumer products, their place on a live's shelf, and coupons. */
export const mallProductApi = {
  getMallUserProduct: entry<LiveProductQuery, LiveProductList>({
    method: 'get',
    url: '/api/v1/mall/user/product',
    isAuth: true,
    loading: true,
  }),

  getMallUserProductDetail: entry<{ id: Id }, MallProductRecord | MallProductRecord[]>({
    method: 'get',
    url: '/api/v1/mall/user/product/:id',
    isAuth: true,
    loading: true,
    reload: true,
  }),

  getMallProduct: entry<PharmacyProductQuery, LiveProductList>({
    method: 'get',
    url: '/api/v1/mall/product',
    isAuth: true,
  }),

  postMallProductLiveShelf: entry<LiveProductKey & { action: 'on' | 'off' }>({
    method: 'post',
    url: '/api/v1/mall/product/live/:live_id/product',
    isAuth: true,
  }),

  postMallProductLiveTop: entry<LiveProductKey>({
    method: 'post',
    url: '/api/v1/mall/product/live/:live_id/product/:product_id/top',
    isAuth: true,
  }),

  patchMallProductLiveOnline: entry<LiveProductKey & { is_online: boolean }>({
    method: 'patch',
    url: '/api/v1/mall/product/live/:live_id/product/:product_id/online',
    isAuth: true,
  }),

  patchMallProductLiveScreen: entry<LiveProductKey & { on_screen: boolean }>({
    method: 'patch',
    url: '/api/v1/mall/product/live/:live_id/product/:product_id/screen',
    isAuth: true,
  }),

  getMallUserCouponMy: signed<{ status: CouponStatus }, CouponList<MyCoupon>>('get /api/v1/mall/user/coupon/my', {
    loading: true,
  }),

  getMallUserCouponAvailable: entry<{ product_id: string; spec_detail_id: string }, CouponList<MallCoupon>>({
    method: 'get',
    url: '/api/v1/mall/user/coupon/available',
    isAuth: true,
  }),

  getMallMarketingCouponDetail: entry<{ id: Id }, MarketingCoupon>({
    method: 'get',
    url: '/api/v1/mall/marketing/coupon/:id',
    isAuth: true,
  }),
}
