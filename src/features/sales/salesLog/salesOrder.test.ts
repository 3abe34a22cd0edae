/*
 * Checks the payment wording at its limits, nothing prepaid and all prepaid, and the name shown
 * for an order's representative.
 */
import { expect, it } from 'vitest'
import { paymentText, representativeText } from './salesOrder'

it.each([
  [0, true, '货到付款'],
  [30.1, true, '已预付金：30.1元 + 货到付款：70.2元'],
  [100.3, true, '全额预付'],
  [30, false, '全额预付'],
])('words %d paid online, with cash on delivery %s', (online_pay_amount, cash_on_delivery, text) => {
  expect(paymentText({ id: 1, amount: 100.3, online_pay_amount, cash_on_delivery })).toBe(text)
})

it('knows the user as the manager of an order by the phone user id', () => {
  // The id is a number here and a text in the first call, which must still match.
  const order = { id: 1, marketing_manager: { phone_user_id: 104, name: '陈晓岚' } }
  expect([representativeText(order, '104'), representativeText(order, 105)]).toEqual(['自己', '陈晓岚'])
})
