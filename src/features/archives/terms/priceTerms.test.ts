/*
 * Checks the price rules from typed text to saved terms: which problem is reported first, how the
 * minimum is rounded and when a deposit survives.
 */
import { expect, it } from 'vitest'
import type { MedicinePayMethod } from '@/api/types/order'
import { minimumPrice, payMethodText, savedTerms, termsProblem } from './priceTerms'

// Columns are price, method, typed deposit and expected problem. 'abc' as a deposit becomes NaN,
// which passes every comparison and is caught only by the decimal pattern, as is '01'.
it.each<[string, MedicinePayMethod, string, string]>([
  ['', 'cod', '', '请输入正确的一口价'],
  ['abc', 'cod', '', '请输入正确的一口价'],
  ['Infinity', 'cod', '', '请输入正确的一口价'],
  ['79.99', 'cod', '', '价格不能低于￥80.00'],
  ['80', 'cod', 'ignored', ''],
  ['1e2', 'online', '', ''],
  ['100', 'deposit', '', '预付金额需大于0'],
  ['100', 'deposit', '100', '预付金需小于一口价'],
  ['100', 'deposit', '01', '请输入正确的金额'],
  ['100', 'deposit', '3.', '请输入正确的金额'],
  ['100', 'deposit', 'abc', '请输入正确的金额'],
  ['100', 'deposit', '0.5', ''],
  ['300', 'intention_deposit', '0', '意向金需大于0'],
  ['300', 'intention_deposit', '200', ''],
  ['300', 'intention_deposit', '200.01', '意向金不可超过200元'],
  ['150', 'intention_deposit', '150', '意向金需小于一口价'],
])('judges the price "%s" by %s with the deposit "%s"', (price, pay_method, deposit, problem) => {
  // The minimum is 100 × 80 / 100 = 80, so 79.99 fails and 80 passes.
  expect(termsProblem({ price, pay_method, deposit }, minimumPrice(100, 80))).toBe(problem)
})

// 59.9 × 0.86 is 51.514, rounded to 51.51.
it('accepts the minimum that it shows, and has none without a discount or a reference', () => {
  expect([minimumPrice(59.9, 86), minimumPrice(100, 0), minimumPrice(undefined, 80)]).toEqual([51.51, 0, 0])
})

it('keeps a deposit only with a method that takes one', () => {
  const typed = { price: '100', deposit: '20' }
  expect(payMethodText(savedTerms({ ...typed, pay_method: 'deposit' }))).toBe('（￥20.00）预付金 + 货到付款')
  expect(savedTerms({ ...typed, pay_method: 'online' }).deposit).toBe(0)
  expect(payMethodText({})).toBe('—')
})
