import { entry } from './entry'
import type { DeskFilter, WriteOffRecord } from './types/backOffice'
import type { Id, PageParams } from './types/common'
import type { MallOrderRecord } from './types/mallOrder'
import type { WriteOffCode, WriteOffPreview } from './types/coupon'

/** The staff's side of consumer-product orders: lists, pickups and redeeming codes. */
export const mallCounterApi = {
  getOrderListManagementSide: entry<PageParams & { pickup: string; order_code?: string }, MallOrderRecord[]>({
    method: 'get',
    url: '/api/v1/mall/order/manage',
    requireAuth: true,
    loading: true,
  }),

  getOrderDetailsManagementSide: entry<{ id: Id }, MallOrderRecord>({
    method: 'get',
    url: '/api/v1/mall/order/manage/:id',
    requireAuth: true,
    loading: true,
  }),

  getManagerMallOrderDetail: entry<{ id: Id }, MallOrderRecord>({
    method: 'get',
    url: '/api/v1/mall/order/manage/:id',
    requireAuth: true,
    loading: true,
    reload: true,
  }),

  getPickupVerificationList: entry<PageParams & DeskFilter, MallOrderRecord[]>({
    method: 'get',
    url: '/api/v1/mall/order/pickup/list',
    requireAuth: true,
    loading: true,
  }),

  notifyPickup: entry<{ id: Id }>({ method: 'post', url: '/api/v1/mall/order/:id/notify_pickup', requireAuth: true }),

  resendPickupNotify: entry<{ id: Id }>({
    method: 'post',
    url: '/api/v1/mall/order/:id/resend_pickup_notify',
    requireAuth: true,
  }),

  getCodePickupPreview: entry<WriteOffCode, WriteOffPreview>({
    method: 'post',
    url: '/api/v1/mall/order/scan/preview',
    requireAuth: true,
  }),

  verifyMallPickup: entry<{ pickup_scan_code: string }>({
    method: 'post',
    url: '/api/v1/mall/order/pickup/scan',
    requireAuth: true,
    loading: true,
  }),

  postPickupCode: entry<{ order_code: string; pickup_code: string }>({
    method: 'post',
    url: '/api/v1/mall/order/pickup/verify',
    requireAuth: true,
  }),

  verifyMallMarketingCoupon: entry<{ user_coupon_id: number }>({
    method: 'post',
    url: '/api/v1/mall/marketing/coupon/verify',
    requireAuth: true,
    loading: true,
  }),

  getOrderPickupRecords: entry<
    PageParams & { order_code: string },
    WriteOffRecord[] | { list?: WriteOffRecord[]; data?: WriteOffRecord[] }
  >({
    method: 'get',
    url: '/api/v1/mall/order/verify_record',
    requireAuth: true,
    loading: true,
  }),
}
