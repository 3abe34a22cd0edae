import { signed } from './entry'
import type { AfterSaleApplication, ExpressCompany, ReturnableGoods, ReturnShipment } from './types/afterSale'
import type { Id, NoParams } from './types/common'
import type { MedicineOrderRecord, OrderSearchParams, RefundReason } from './types/order'

/** Refunds and returns of medicine orders, and the carriers to send them with. */
export const afterSaleApi = {
  getRefundReason: signed<NoParams, RefundReason[]>('get /api/v1/mp/cms/items/refund_reason'),

  getAfterSalesGoodsList: signed<{ pharmacy_id?: Id; id?: Id }, ReturnableGoods>(
    'get /api/v1/admin/pharmacy/:pharmacy_id/after_sale/product/:id',
  ),

  createAfterSale: signed<AfterSaleApplication>('post /api/v1/mp/user/after_sale'),

  getAfterSaleOrder: signed<OrderSearchParams, MedicineOrderRecord[]>('get /api/v1/admin/pharmacy/after_sale/order/me'),

  completeExpress: signed<ReturnShipment & { id?: Id }>(
    'put /api/v1/admin/pharmacy/after_sale/order/complete/express_number/:id',
  ),

  getExpressCompany: signed<NoParams, ExpressCompany[]>('get /api/v1/mp/cms/items/express_company'),

  getExpress_company: signed<NoParams, ExpressCompany[]>('get /items/express_company', { cms: true }),
}
