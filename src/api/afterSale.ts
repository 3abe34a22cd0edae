import { entry } from './entry'
import type { AfterSaleApplication, ExpressCompany, ReturnableGoods, ReturnShipment } from './types/afterSale'
import type { Id, NoParams } from './types/common'
import type { MedicineOrderRecord, OrderSearchParams, RefundReason } from './types/order'

/** Refunds and returns of medicine orders, and the carriers to send them with. */
export const afterSaleApi = {
  getRefundReason: entry<NoParams, RefundReason[]>({
    method: 'get',
    url: '/api/v1/mp/cms/items/refund_reason',
    requireAuth: true,
  }),

  getAfterSalesGoodsList: entry<{ pharmacy_id?: Id; id?: Id }, ReturnableGoods>({
    method: 'get',
    url: '/api/v1/admin/pharmacy/:pharmacy_id/after_sale/product/:id',
    requireAuth: true,
  }),

  createAfterSale: entry<AfterSaleApplication>({
    method: 'post',
    url: '/api/v1/mp/user/after_sale',
    requireAuth: true,
  }),

  getAfterSaleOrder: entry<OrderSearchParams, MedicineOrderRecord[]>({
    method: 'get',
    url: '/api/v1/admin/pharmacy/after_sale/order/me',
    requireAuth: true,
  }),

  completeExpress: entry<ReturnShipment & { id?: Id }>({
    method: 'put',
    url: '/api/v1/admin/pharmacy/after_sale/order/complete/express_number/:id',
    requireAuth: true,
  }),

  getExpressCompany: entry<NoParams, ExpressCompany[]>({
    method: 'get',
    url: '/api/v1/mp/cms/items/express_company',
    requireAuth: true,
  }),

  getExpress_company: entry<NoParams, ExpressCompany[]>({
    method: 'get',
    url: '/items/express_company',
    requireAuth: true,
    cms: true,
  }),
}
