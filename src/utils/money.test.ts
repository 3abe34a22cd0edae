/*
 * Pins down the decimal arithmetic and the texts made from fen and yuan, including fractions,
 * negatives and unreadable input.
 */
import { expect, expectTypeOf, it } from 'vitest'
import {
  centsToYuan,
  formatAmountCompact,
  formatPriceOrEmpty,
  formatPriceYuan,
  formatYuan,
  formatYuanAmount,
  groupedYuan,
  preciseCalc,
} from './money'
import type { Fen, Operator, Yuan } from './money'

// Results are rounded to 12 decimals, so 2 / 3 ends in 7 and -1e-13 becomes zero. `toBe` tells -0
// from 0, so that row also proves that the sign is dropped.
it.each<[number, Operator, number, number]>([
  [0.1, '+', 0.2, 0.3],
  [0.3, '-', 0.1, 0.2],
  [1.1, '*', 3, 3.3],
  [0.3, '/', 0.1, 3],
  [1.5e-7, '*', 2, 3e-7],
  [2, '/', 3, 0.666666666667],
  [-1e-13, '*', 1, 0],
  [1, '/', 0, NaN],
  [NaN, '+', 1, NaN],
])('%d %s %d is %d', (a, operator, b, result) => expect(preciseCalc(a, b, operator)).toBe(result))

it('refuses an unknown operator', () => expect(() => preciseCalc(1, 2, '%' as Operator)).toThrow('不支持的操作符'))

// 12.5 has a fraction and is read as yuan, while the text "1250" is whole and is divided by 100.
// -100 stays negative as a number, but no text shows it.
it.each([
  [12, 0.12, ['0.12', '¥0.12', '¥0.12', '0.12']],
  [1200, 12, ['12.00', '¥12.00', '¥12.00', '12']],
  ['1250', 12.5, ['12.50', '¥12.50', '¥12.50', '12.50']],
  [12.5, 12.5, ['12.50', '¥12.50', '¥12.50', '12.50']],
  [-100, -1, ['0.00', '¥0.00', '', '0']],
  [null, 0, ['0.00', '¥0.00', '', '0']],
  ['free', 0, ['0.00', '¥0.00', '', '0']],
])('shows %j fen', (fen, yuan, texts) => {
  expect(centsToYuan(fen)).toBe(yuan)
  expect([formatYuan, formatPriceYuan, formatPriceOrEmpty, formatAmountCompact].map((format) => format(fen))).toEqual(
    texts,
  )
})

it.each([
  [1.005, '1.01'],
  ['8', '8.00'],
  [-2.5, '-2.50'],
  [-0.001, '0.00'],
  [undefined, '0.00'],
])('shows %j yuan as %s', (yuan, text) => expect(formatYuanAmount(yuan)).toBe(text))

// -123,456 shows that no comma follows the minus sign.
it.each([
  [123_456_789, '1,234,567.89'],
  [-12_345_600, '-123,456.00'],
  [5, '0.05'],
  [-5, '-0.05'],
  ['很多', '0.00'],
  [undefined, '0.00'],
])('groups %j fen as %s', (fen, text) => expect(groupedYuan(fen)).toBe(text))

it('keeps fen and yuan apart', () => {
  // A bare number lacks the optional `__unit` and fits `Fen`; two different marks never fit each
  // other.
  expectTypeOf<number>().toExtend<Fen>()
  expectTypeOf<Fen>().not.toExtend<Yuan>()
})
