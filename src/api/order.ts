import { signed } from './entry'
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
import type { PaymentAnswer } from './types/payment'

/** A customer's medicine orders, from placing to review. */
export const orderApi = {
  getOrder: signed<Partial<OrderSearchParams> & PageParams & { order_status: string }, MedicineOrderRecord[]>(
    'get /api/v1/mp/user_order',
    { loading: true },
  ),

  getOrderDetail: signed<{ id: Id }, MedicineOrderRecord>('get /api/v1/mp/user_order/:id'),

  getOrderDetailByCode: signed<{ code: string }, MedicineOrderRecord>('get /api/v1/mp/user/order/code/:code'),

  // Path not confirmed with the server yet.
  getOrderState: signed('get /api/v1/mp/user_order/state/:id'),

  /** Only prices the order and shows what it would be; `editOrder` places it. */
  createOrder: signed<OrderPreviewParams, MedicineOrderRecord>('post /api/v1/mp/user_order'),

  /** Places the order, or confirms the one that `order_id` names. */
  editOrder: signed<OrderConfirmation, MedicineOrderRecord>('put /api/v1/mp/user_order'),

  substitutudePutOrder: signed<BehalfOrderBody, MedicineOrderRecord>('put /api/v1/mp/user_order'),

  userConfirmOrder: signed<ProductLinkOrder, MedicineOrderRecord>('put /api/v1/mp/user_order'),

  c_confirmOrder: signed<OrderConfirmation & { id: Id }>('put /api/v1/mp/user_order/confirm/:id'),

  editOrderAddress: signed<Pick<AddressRecord, 'id' | 'name' | 'phone' | 'region' | 'address'>>(
    'put /api/v1/mp/user/order/address/:id',
  ),

  payOrder: signed<{ id: Id; method: 'app_wechat' }, PaymentAnswer>('post /api/v1/mp/user_order/pay/:id'),

  cancelOrder: signed<{ id: Id; cancel_reason: string }>('put /api/v1/mp/user_order/cancel/:id'),

  delOrder: signed<{ id: Id }>('delete /api/v1/mp/user_order/:id'),

  getExpressDetail: signed<{ order_id: Id }, ExpressDetail>('get /api/v1/mp/manager/express/order/:order_id'),

  takeOverOrder: signed<{ id: Id }>('put /api/v1/mp/user_order/receive/:id'),

  evalOrder: signed<{ id: Id; rating: number; comment: string }>('put /api/v1/mp/user_order/comment/:id'),

  medicineComment: signed<{ id: Id; report_reason: string }>('post /api/v1/mp/user_order/comment/:id'),
}
