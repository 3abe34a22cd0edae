import { entry } from './entry'
import type { AddressRecord } from './types/address'
import type { Id, PageParams } from './types/common'
import type {
  BehalfOrderBody,
  ExpressDetail,
  MedicineOrderRecord,
  OrderConfirmation,
  OrderPreviewParams,
  OrderSearchParams,
  ProductLinkOrder,
} from './types/order'
import type { PaymentAnswer, WechatPayMethod } from './types/payment'

/** A customer's medicine orders, from placing to review. */
export const orderApi = {
  getOrder: entry<Partial<OrderSearchParams> & PageParams & { order_status: string }, MedicineOrderRecord[]>({
    method: 'get',
    url: '/api/v1/mp/user_order',
    requireAuth: true,
    loading: true,
  }),

  getOrderDetail: entry<{ id: Id }, MedicineOrderRecord>({
    method: 'get',
    url: '/api/v1/mp/user_order/:id',
    requireAuth: true,
  }),

  getOrderDetailByCode: entry<{ code: string }, MedicineOrderRecord>({
    method: 'get',
    url: '/api/v1/mp/user/order/code/:code',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  getOrderState: entry({ method: 'get', url: '/api/v1/mp/user_order/state/:id', requireAuth: true }),

  /** Only prices the order and shows what it would be; `editOrder` places it. */
  createOrder: entry<OrderPreviewParams, MedicineOrderRecord>({
    method: 'post',
    url: '/api/v1/mp/user_order',
    requireAuth: true,
  }),

  /** Places the order, or confirms the one that `order_id` names. */
  editOrder: entry<OrderConfirmation, MedicineOrderRecord>({
    method: 'put',
    url: '/api/v1/mp/user_order',
    requireAuth: true,
  }),

  substitutudePutOrder: entry<BehalfOrderBody, MedicineOrderRecord>({
    method: 'put',
    url: '/api/v1/mp/user_order',
    requireAuth: true,
  }),

  userConfirmOrder: entry<ProductLinkOrder, MedicineOrderRecord>({
    method: 'put',
    url: '/api/v1/mp/user_order',
    requireAuth: true,
  }),

  c_confirmOrder: entry<OrderConfirmation & { id: Id }>({
    method: 'put',
    url: '/api/v1/mp/user_order/confirm/:id',
    requireAuth: true,
  }),

  editOrderAddress: entry<Pick<AddressRecord, 'id' | 'name' | 'phone' | 'region' | 'address'>>({
    method: 'put',
    url: '/api/v1/mp/user/order/address/:id',
    requireAuth: true,
  }),

  payOrder: entry<{ id: Id; method: WechatPayMethod }, PaymentAnswer>({
    method: 'post',
    url: '/api/v1/mp/user_order/pay/:id',
    requireAuth: true,
  }),

  cancelOrder: entry<{ id: Id; cancel_reason: string }>({
    method: 'put',
    url: '/api/v1/mp/user_order/cancel/:id',
    requireAuth: true,
  }),

  delOrder: entry<{ id: Id }>({ method: 'delete', url: '/api/v1/mp/user_order/:id', requireAuth: true }),

  getExpressDetail: entry<{ order_id: Id }, ExpressDetail>({
    method: 'get',
    url: '/api/v1/mp/manager/express/order/:order_id',
    requireAuth: true,
  }),

  takeOverOrder: entry<{ id: Id }>({ method: 'put', url: '/api/v1/mp/user_order/receive/:id', requireAuth: true }),

  evalOrder: entry<{ id: Id; rating: number; comment: string }>({
    method: 'put',
    url: '/api/v1/mp/user_order/comment/:id',
    requireAuth: true,
  }),

  medicineComment: entry<{ id: Id; report_reason: string }>({
    method: 'post',
    url: '/api/v1/mp/user_order/comment/:id',
    requireAuth: true,
  }),
}
