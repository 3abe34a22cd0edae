/*
 * Tests the pure helpers behind the complaint pages: judging a phone number, restoring saved
 * values and turning them into a request, and describing an order row.
 */
import { expect, it } from 'vitest'
import { phoneProblem, restoreForm, toNewComplaint } from './complaintForm'
import { describeOrder } from './complaintOrders'

it.each([
  ['', undefined],
  ['1380000000', '手机号应为11位数字'],
  ['12800000000', '请输入正确的手机号格式'],
  ['13800000000', undefined],
])('judges the phone "%s"', (phone, problem) => expect(phoneProblem(phone)).toBe(problem))

it('sends a violation for any type but an order, with the group of the reason that it still has', () => {
  // The 7 stands where a list belongs and must come out as no pictures.
  const saved = JSON.stringify({ reason: '破损', reasonId: 'goods-other', images: 7 })
  const sent = toNewComplaint(restoreForm(saved), { type: 'live', live_id: '5', period_id: '' })
  expect(sent).toMatchObject({
    type: 'violation',
    report_type: 'goods',
    image_urls: [],
    live_id: '5',
    period_id: undefined,
  })
  // Another reason than the saved one must drop the saved id, which belongs to the old reason.
  expect(restoreForm(saved, '漏发')).toMatchObject({ reason: '漏发', reasonId: '' })
})

it('describes an order by the first fields that say something', () => {
  expect(describeOrder({ price: '0.00', amount: 12.5, productDesc: '茶' })).toMatchObject({
    price: '12.5',
    product: '茶',
    seller: '商家',
  })
})
