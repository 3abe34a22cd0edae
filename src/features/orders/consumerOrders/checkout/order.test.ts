/*
 * Covers the pure parts of the checkout: pricing, refusals, the request body, and the reading and
 * wording of coupons. One draft for delivery, one for pickup and one valid form are shared, and
 * each case changes just the field it is about.
 */
import { describe, expect, it } from 'vitest'
import { couponRows, couponTerms } from './coupons'
import { orderAmounts, orderRefusal, orderRequest, type Draft, type OrderForm } from './order'

const draft: Draft = { product_id: '7', spec_detail_id: '70', quantity: 2, sale_price: 199 }
const pickup: Draft = { ...draft, delivery_by: 'self_pickup' }
const address = { id: 1, name: '李秀英', phone: '13800000001', region: '浙江省 杭州市', address: '文三路 1 号' }
/**
 * The contact name, phone and remark carry stray spaces on purpose: checks and remark must cope
 * with them.
 */
const form: OrderForm = { address, pickupContact: { name: ' 王五', phone: '13900000000 ' }, remark: ' 尽快 ' }

// Two pieces at 199 make 398 goods. A coupon of 500 is cut to 398, so nothing is left to pay; a
// negative coupon counts as 0, and a negative price makes all three amounts 0.
it.each([
  [199, 100, [398, 100, 298]],
  [199, 500, [398, 398, 0]],
  [199, -100, [398, 0, 398]],
  [-199, 100, [0, 0, 0]],
])('prices two pieces at %i fen with a coupon of %i as %j', (sale_price, discount_amount, amounts) => {
  expect(Object.values(orderAmounts({ ...draft, sale_price }, { discount_amount }))).toEqual(amounts)
})

// Undefined means that the order may be sent. A pickup needs no address but a contact, and a
// specification of 0 is refused where null is accepted.
it.each<[Draft, Partial<OrderForm>, string | undefined]>([
  [draft, { address: undefined }, '请选择收货地址'],
  [pickup, { address: undefined }, undefined],
  [pickup, { pickupContact: { name: ' ', phone: '' } }, '请输入收货人姓名'],
  [pickup, { pickupContact: { name: '王五', phone: ' ' } }, '请输入收货人手机号'],
  [pickup, { pickupContact: { name: '王五', phone: '12900000000' } }, '请输入有效的11位手机号码'],
  [{ ...draft, product_id: 'x' }, {}, '商品信息异常'],
  [{ ...draft, spec_detail_id: 0 }, {}, '请选择商品规格'],
  [{ ...draft, spec_detail_id: null }, {}, undefined],
  [{ ...draft, quantity: -1 }, {}, '购买数量异常'],
])('answers %j with %j by %s', (given, changes, refusal) => {
  expect(orderRefusal(given, { ...form, ...changes })).toBe(refusal)
})

describe('the request', () => {
  it('names the address, the coupon and the live, and no amount', () => {
    // The address book id is taken out because the request carries the address itself, not a
    // reference to it.
    const { id: _, ...consignee } = address
    expect(orderRequest({ ...draft, live_id: ' 501 ' }, { ...form, coupon: { user_coupon_id: '9' } })).toEqual({
      ...consignee,
      pay_method: 'online_pay',
      delivery_by: 'dropshipping',
      comment: '尽快',
      user_coupon_id: 9,
      live_id: '501',
      items: [{ product_id: 7, spec_detail_id: 70, quantity: 2 }],
    })
  })

  // A quantity of 0 becomes 1. The keys for coupon, live and specification are undefined in the
  // request, which toEqual treats like absent ones.
  it('gives a pickup no address, and a product without spec groups no spec', () => {
    expect(orderRequest({ ...pickup, spec_detail_id: null, quantity: 0 }, form)).toEqual({
      ...form.pickupContact,
      pay_method: 'online_pay',
      delivery_by: 'self_pickup',
      comment: '尽快',
      items: [{ product_id: 7, quantity: 1 }],
    })
  })
})

// Texts are compared in the order name, tag, threshold, expiry, so the key order of couponTerms
// matters. The threshold is in fen: 1050 reads as 10.50.
it.each([
  [{}, ['优惠券', undefined, '无门槛', '--']],
  [
    { threshold: 1050, name: '秋季券', type: 'discount', expired_at: '2027-03-05 10:00:00' },
    ['秋季券', '折扣', '满10.50元可用', '2027.03.05'],
  ],
])('words the coupon %j', (coupon, texts) => expect(Object.values(couponTerms(coupon))).toEqual(texts))

// Each shape is wrapped as data; null gives an empty list instead of an error.
it('finds the coupons wherever the answer has them', () => {
  const rows = [{ name: '秋季券' }]
  const found = [rows, { list: rows }, { coupons: rows }, null].map((data) => couponRows({ data }))
  expect(found).toEqual([rows, rows, rows, []])
})
