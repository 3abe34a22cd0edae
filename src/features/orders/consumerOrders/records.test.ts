/*
 * Checks how loose order records become what a card shows: status labels, times, line amounts and
 * the offer to pay. The last test sends a repeated pickup notice through the faked phone and looks
 * at both the address requested and the toast.
 */
import { phone } from '@testing/phone'
import { expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { sendPickupNotice } from './pickupNotices'
import { afterSaleAsCard, awaitsOnlinePayment, formatOrderMinute, toMallOrderItemView } from './records'
import { mallCardStatus } from './statuses'

// ' Partially  Shipped ' must be found as partially_shipped. 'constructor' makes sure that a
// property every object inherits is not taken for a label. 'refunding' reads differently for an
// order and an after-sale.
it.each([
  [{ order_status: ' Partially  Shipped ' }, '部分发货'],
  [{ order_status: 'PENDING_PAYMENT' }, '待付款'],
  [{ order_status: 'on_hold' }, 'on_hold'],
  [{ order_status: 'constructor' }, 'constructor'],
  [{ order_status: 'refunding' }, '退款中'],
  [afterSaleAsCard({ status: 'refunding' }), '待退款'],
  [{}, ''],
])('labels %j as %j', (record, label) => expect(mallCardStatus(record)).toBe(label))

it.each([
  ['0001-01-01T00:00:00Z', ''],
  ['abc', 'abc'],
  ['2025-01-31 08:05:09', '2025-01-31 08:05'],
])('shows the time %j as %j', (time, shown) => expect(formatOrderMinute(time)).toBe(shown))

// The sale price of 0 is kept although `price` says 500, while a quantity of 0 becomes 1. In the
// second record, 2 × 450 gives the total of 900.
it('takes the first value present, a zero included', () => {
  expect(toMallOrderItemView({ sale_price: 0, price: 500, quantity: 0 })).toMatchObject({
    salePrice: 0,
    quantity: 1,
    productName: '民品',
  })
  expect(toMallOrderItemView({ quantity: 2, product_info: { name: '茶', sale_price: 450 } })).toMatchObject({
    productName: '茶',
    totalAmount: 900,
  })
})

it('offers payment only for an unpaid online order', () => {
  const unpaid = { order_status: 'pending_payment', pay_method: 'online_pay' }
  const records = [unpaid, { ...unpaid, pay_method: 'cod' }, { ...unpaid, is_after_sale: true }]
  expect(records.map(awaitsOnlinePayment)).toEqual([true, false, false])
})

it.each([
  [200, '重发通知成功'],
  [500, '重发通知失败'],
])('reports a repeated pickup notice answered with %i as tried', async (status, toast) => {
  storage.set('token', 't')
  storage.set('Authorization', 't')
  // Puts the expiry 1e8 milliseconds, about 28 hours, ahead of now.
  storage.set('AuthorizationExpiry', Date.now() + 1e8)
  storage.set('drugStoreId', 7)
  phone.server = () => ({ status, body: { code: status } })

  const tried = sendPickupNotice('again', 3)
  // The dialog opens before the first await in `sendPickupNotice` is over, so it can be answered
  // at once. Awaiting `tried` first would wait forever.
  phone.modals[0]?.close(true)
  expect(await tried).toBe(true)
  expect(phone.requests[0]?.url).toContain('/order/3/resend_pickup_notify?pharmacy_id=7')
  expect(phone.toasts).toContain(toast)
})
