/*
 * Tests the order detail without a page: which action each viewer is offered, how amounts and
 * loose records are read, and how the pickup code boxes behave. Raw records go through
 * toMallOrderView first, so the view and the rules are checked together.
 */
import { expect, it } from 'vitest'
import type { MallOrderRecord } from '@/api/types/mallOrder'
import { typeIntoBox } from './pickupCode'
import { barOf } from './rules'
import { toMallOrderView } from './view'

const pickup = { delivery_by: 'self_pickup' } as const
const none = undefined

// The columns after the record are the bars for buyer, staff and desk. They differ in two rows: a
// shipped pickup can be received only at the desk, and a review is not offered to staff. Cash on
// delivery cannot be paid here, so a pending payment offers cancelling instead.
it.each<[string, MallOrderRecord, customer?: string, staff?: string, desk?: string]>([
  ['pending_payment', {}, 'pay', 'pay', 'pay'],
  ['pending_payment', { pay_method: 'cod' }, 'cancel', 'cancel', 'cancel'],
  ['pending_confirm', {}, 'cancel', 'cancel', 'cancel'],
  ['partial_shipped', {}, 'receive', 'receive', 'receive'],
  ['pending_verification', {}, 'receive', 'receive', 'receive'],
  ['shipped', pickup, none, none, 'receive'],
  ['pending_evaluation', {}, 'review', none, 'review'],
  ['pending_delivery', {}, none, none, none],
  ['pending_shipment', {}, none, none, none],
  ['frozen', {}, none, none, none],
])('offers for %s %j: %s to the buyer, %s to staff, %s at the desk', (order_status, fields, ...bars) => {
  const order = toMallOrderView({ order_status, ...fields })
  expect([barOf(order, 'customer'), barOf(order, 'staff'), barOf(order, 'desk')]).toEqual(bars)
})

// A positive paid amount wins over the sum: 750, not 800. A paid amount of 0 is passed over,
// giving 1000 - 200 = 800. Discounts of 1200 and -200 are held to the range, giving 0 and 1000.
// Without an amount, the items add up: 450 x 2 + 100 = 1000.
it.each<[MallOrderRecord, goods: number, payable: number]>([
  [{ amount: 1000, discount_amount: 200, paid_amount: 750 }, 1000, 750],
  [{ amount: 1000, discount_amount: 200, paid_amount: 0 }, 1000, 800],
  [{ amount: 1000, coupon_discount: 200 }, 1000, 800],
  [{ amount: 1000, discount_amount: 1200 }, 1000, 0],
  [{ amount: 1000, discount_amount: -200 }, 1000, 1000],
  [{ items: [{ sale_price: 450, quantity: 2 }, { total_amount: 100 }] }, 1000, 1000],
])('reads %j as goods for %i fen with %i to pay', (record, goodsAmount, payableAmount) => {
  expect(toMallOrderView(record)).toMatchObject({ goodsAmount, payableAmount })
})

// The last log supplies the remark, trimmed, and a shipment with a blank number is left out.
it('reads loose records', () => {
  expect(toMallOrderView({}).statusText).toBe('订单详情')
  expect(
    toMallOrderView({
      order_status: 'frozen',
      status_logs: [{ remark: '已下单' }, { remark: ' 已冻结 ' }],
      address: { address: '文三路' },
      shipments: [{ express_number: ' ' }, { express_number: 'SF1' }],
    }),
  ).toMatchObject({
    statusText: 'frozen',
    statusRemark: '已冻结',
    address: '文三路',
    shipments: [{ expressNumber: 'SF1' }],
  })
})

// Commas separate the four boxes. Typing '12' keeps the last digit, 2, and moves on to box 1. The
// focus stops at box 3 and at box 0, and a box that was filled before keeps it, whether its digit
// is replaced or deleted.
it.each([
  [',,,', 0, '12', '2,,,', 1],
  ['1,2,3,', 3, '4', '1,2,3,4', 3],
  ['1,,,', 1, '', '1,,,', 0],
  [',,,', 0, '.', ',,,', 0],
  ['1,2,,', 1, '7', '1,7,,', 1],
  ['1,2,,', 1, '', '1,,,', 1],
])('in the boxes %s, box %i becoming %j gives %s with the focus on %i', (before, box, content, after, focused) => {
  const boxes = typeIntoBox({ digits: before.split(','), focused: box }, box, content)
  expect(boxes).toEqual({ digits: after.split(','), focused })
})
