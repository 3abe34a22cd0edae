/*
 * Checks the after-sale forms and builds the request bodies from them. A check returns either a
 * body or the text of a refusal, and `useSubmission` sends the one or toasts the other, so nothing
 * is sent or shown from here.
 */
import type { AfterSaleApplication, RefundMethod, ReturnShipment } from '@/api/types/afterSale'
import type { Id } from '@/api/types/common'
import type { MedicineOrderRecord } from '@/api/types/order'
import type { UploadedFile } from '@/api/types/upload'
import { wasReceived } from '@/features/orders/medicineOrders/codes'
import { withQuantity, type AfterSaleGoodsEntry } from './goods'

export interface OrderInfoData {
  /**
   * Kept as text: '' means that nothing was entered, and anything else is sent as the price
   * unchanged.
   */
  refundAmount: string
  list: AfterSaleGoodsEntry[]
}

export interface RefundAmountData {
  reason?: string
  returnMethod: RefundMethod
}

export interface RemarkData {
  remark: string
  picList: UploadedFile[]
}

export interface RefundAddressData {
  expressId?: Id
  expressNumber: string
}

/** What to send, or why the form cannot be sent. */
export type Checked<Body> = { body: Body } | { refusal: string }

/**
 * Entries with a return quantity of 0 are left out, so quantities of 2 and 0 send one medicine.
 * The order's ids are copied into the body, and pictures are sent by id.
 */
export function checkApplication(
  order: Pick<AfterSaleApplication, 'order_id' | 'pharmacy_id'>,
  form: OrderInfoData & RefundAmountData & RemarkData,
): Checked<AfterSaleApplication> {
  const medicines = withQuantity(form.list).map(({ quoteId, editNum }) => ({ quote_id: quoteId, num: editNum }))
  // A missing amount and an empty selection share one refusal.
  if (!form.refundAmount || !medicines.length) return { refusal: '请选择退货商品' }
  return {
    body: {
      ...order,
      reason: form.reason,
      other_reason: '',
      medicines,
      return_method: form.returnMethod,
      price: form.refundAmount,
      remark: form.remark || undefined,
      images: form.picList.map((picture) => picture.id),
    },
  }
}

/**
 * The state of the order is looked at before the form: goods that were not received need no
 * courier, so that body goes out with an empty number and company 0 even if the fields are blank.
 */
export function checkShipment(
  order: MedicineOrderRecord,
  { expressId, expressNumber }: RefundAddressData,
): Checked<ReturnShipment> {
  // Only goods that have reached the customer travel back by express.
  if (!wasReceived(order)) return { body: { express_number: '', express_company_id: 0 } }
  // One refusal is given at a time, the company before the number.
  if (!expressId) return { refusal: '请选择快递公司' }
  if (!expressNumber) return { refusal: '请输入快递单号' }
  return { body: { express_number: expressNumber, express_company_id: Number(expressId) } }
}
