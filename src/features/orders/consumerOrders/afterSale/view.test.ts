/*
 * Checks how a raw after-sale record becomes the texts and permissions of the page, including
 * records with most fields missing.
 */
import { expect, it } from 'vitest'
import type { MallAfterSaleRecord } from '@/api/types/mallOrder'
import { toMallAfterSaleView } from './view'

// A return can be shipped only in return_shipping with dropshipping, which may be stated on the
// record or on its nested order. An unknown status serves as its own title.
it.each<[MallAfterSaleRecord, title: string, canCancel: boolean, canShipReturn: boolean]>([
  [{ status: 'pending_review' }, '待审核', true, false],
  [{ status: 'approved', delivery_by: 'dropshipping' }, '已通过', false, false],
  [{ status: 'return_shipping', order: { delivery_by: 'dropshipping' } }, '待退货', false, true],
  [{ status: 'return_shipping', delivery_by: 'self_pickup' }, '待退货', false, false],
  [{ status: 'frozen' }, 'frozen', false, false],
  [{}, '售后详情', false, false],
])('titles %j as %s', (record, title, canCancel, canShipReturn) => {
  expect(toMallAfterSaleView(record)).toMatchObject({ title, canCancel, canShipReturn })
})

// The year-1 timestamp counts as no date and shows as a dash. One of three pieces is returned, so
// the count is 1, not 3.
it('prefers the source order and fills in what is missing', () => {
  const view = toMallAfterSaleView({
    source_order_no: 'M1',
    order_no: 'M2',
    date_created: '0001-01-01T00:00:00Z',
    order_status: 'pending_confirm',
    order_item: { quantity: 3, return_quantity: 1 },
  })
  expect(view).toMatchObject({ orderCode: 'M1', appliedAt: '-', description: '无' })
  expect(view.product).toMatchObject({
    productName: '民品',
    returnedQuantity: 1,
    orderStatus: '待确认',
    appliedShipping: '-',
  })
})
