import { signed } from './entry'
import type { DeskFilter, WriteOffRecord } from './types/backOffice'
import type { Id, PageParams } from './types/common'
import type { MallOrderRecord } from './types/mallOrder'
import type { WriteOffCode, WriteOffPreview } from './types/coupon'

/** The staff's side of consumer-product orders: lists, pickups and redeeming codes. */
export const mallCounterApi = {
  getOrderListManagementSide: signed<PageParams & { pickup: string; order_code?: string }, MallOrderRecord[]>(
    'get /api/v1/mall/order/manage',
    { loading: true },
  ),

  getOrderDetailsManagementSide: signed<{ id: Id }, MallOrderRecord>('get /api/v1/mall/order/manage/:id', {
    loading: true,
  }),

  getManagerMallOrderDetail: signed<{ id: Id }, MallOrderRecord>('get /api/v1/mall/order/manage/:id', {
    loading: true,
    reload: true,
  }),

  getPickupVerificationList: signed<PageParams & DeskFilter, MallOrderRecord[]>('get /api/v1/mall/order/pickup/list', {
    loading: true,
  }),

  notifyPickup: signed<{ id: Id }>('post /api/v1/mall/order/:id/notify_pickup'),

  resendPickupNotify: signed<{ id: Id }>('post /api/v1/mall/order/:id/resend_pickup_notify'),

  getCodePickupPreview: signed<WriteOffCode, WriteOffPreview>('post /api/v1/mall/order/scan/preview'),

  verifyMallPickup: signed<{ pickup_scan_code: string }>('post /api/v1/mall/order/pickup/scan', { loading: true }),

  postPickupCode: signed<{ order_code: string; pickup_code: string }>('post /api/v1/mall/order/pickup/verify'),

  verifyMallMarketingCoupon: signed<{ user_coupon_id: number }>('post /api/v1/mall/marketing/coupon/verify', {
    loading: true,
  }),

  getOrderPickupRecords: signed<
    PageParams & { order_code: string },
    WriteOffRecord[] | { list?: WriteOffRecord[]; data?: WriteOffRecord[] }
  >('get /api/v1/mall/order/verify_record', { loading: true }),
}
