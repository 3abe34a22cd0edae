/*
 * Pins the buttons that `orderActions` offers for combinations of order, payment and delivery
 * codes, and when the remark may change.
 */
import { expect, it } from 'vitest'
import { canEditRemark, orderActions } from './rules'

const unpaid = { order_status: 1, pay_status: 1, delivery_status: 1, online_pay_amount: 9, status: '待付款' }

// The rows carry no amount and no status text, so none counts as unpaid online. Code 13 has no
// name in `OrderStatus` and still offers receive once shipped; 10, 1, 3 shows findDoctor put
// before the other steps.
it.each([
  [1, 1, 1, 'cancel confirm'],
  [2, 2, 2, 'cancel'],
  [2, 2, 3, 'receive'],
  [3, 2, 2, ''],
  [3, 2, 3, 'receive'],
  [4, 1, 3, ''],
  [8, 2, 3, ''],
  [7, 2, 3, 'review'],
  [10, 1, 1, 'findDoctor'],
  [10, 1, 3, 'findDoctor receive'],
  [10, 6, 3, 'findDoctor'],
  [10, 2, 1, ''],
  [11, 1, 1, 'cancel confirmAndPay'],
  [11, 6, 1, 'cancel confirm'],
  [11, 2, 1, 'cancel'],
  [12, 2, 3, ''],
  [13, 2, 3, 'receive'],
  [14, 2, 3, ''],
  [15, 2, 3, ''],
])('order %i, pay %i, delivery %i offers %j', (order_status, pay_status, delivery_status, actions) => {
  const order = { order_status, pay_status, delivery_status }
  expect(orderActions(order).join(' ')).toBe(actions)
  expect(orderActions(order, { fromShare: true })).toEqual([])
})

// The buttons survive the share because the unpaid check stands before the share check.
it('lets an unpaid online order be paid at once, also from a share, but not its remark be changed', () => {
  expect(orderActions(unpaid, { fromShare: true })).toEqual(['cancel', 'pay'])
  expect(canEditRemark(unpaid)).toBe(false)
})

// Here `cod` is what turns confirmAndPay into confirm.
it('only confirms a prepared order that is paid on delivery', () => {
  const prepared = { ...unpaid, order_status: 11, status: '待确认', pay_method: 'cod' } as const
  expect(orderActions(prepared)).toEqual(['cancel', 'confirm'])
  expect(canEditRemark(prepared)).toBe(true)
})
