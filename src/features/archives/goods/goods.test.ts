/*
 * Checks that cart rows merge by product and add up without float errors.
 */
import { expect, it } from 'vitest'
import { cartQuotes, cartTotal, groupCartItems } from './goods'

it('adds up the taps and the counts of each product, and their prices exactly', () => {
  const rows = groupCartItems([
    { id: 2, price: 0.1, cartNum: 2 },
    { id: 1, price: 1.005 },
    { id: 2, price: 0.1 },
  ])
  expect(cartQuotes(rows)).toEqual([
    { quote_id: 2, num: 3 },
    { quote_id: 1, num: 1 },
  ])
  // 0.3 and 1.005 make 1.305, rounded up.
  expect(cartTotal(rows)).toBe(1.31)
})
