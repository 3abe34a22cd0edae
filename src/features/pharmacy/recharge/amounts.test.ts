/*
 * Pins how typed text is cleaned, which amounts pass the range check, and how yuan become fen.
 */
import { expect, test } from 'vitest'
import { yuanToFen } from '@/utils/money'
import { cleanAmountText, isRechargeable } from './amounts'

test.each([
  ['20000.01', '20000'],
  ['1.234', '1.23'],
  ['01.2.3', '1.23'],
  ['0123', '123'],
  ['00', ''],
  ['0.5', '0.5'],
  ['1a2.', '12.'],
])('typing %j leaves %j', (typed, text) => expect(cleanAmountText(typed)).toBe(text))

test('amounts from 100 to 20000 go out in whole fen', () => {
  // Both ends of the range count: 100 and 20000 pass, 99.99 does not.
  expect([99.99, 100, 20_000].map(isRechargeable)).toEqual([false, true, true])
  expect([100.1, 1024.09].map(yuanToFen)).toEqual([10_010, 102_409])
})
