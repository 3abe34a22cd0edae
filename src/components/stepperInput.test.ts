/*
 * Checks how typed text becomes a quantity within its limits.
 */
import { expect, it } from 'vitest'
import { typedQuantity } from './stepperInput'

// Text that is no finite number keeps the previous 5, while an empty field counts as 0 and rises
// to the minimum.
it.each([
  ['12', 1, 12],
  ['150', 1, 99],
  ['', 1, 1],
  ['', 0, 0],
  ['-4', 1, 1],
  ['2.9', 1, 2],
  ['0.5', 1, 1],
  ['0.5', 0, 0],
  ['abc', 1, 5],
  ['3盒', 1, 5],
  ['Infinity', 1, 5],
])('reads %j typed over 5, with the minimum %i, as %i', (text, min, quantity) => {
  expect(typedQuantity(text, 5, { min, max: 99 })).toBe(quantity)
})

it('keeps a quantity above the maximum that the field already showed', () => {
  expect(typedQuantity('120', 120, { min: 1, max: 99 })).toBe(120)
})
