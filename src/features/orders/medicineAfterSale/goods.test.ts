/*
 * Pins which texts count as a refund amount: '12.' and '.5' do, but zero and leading zeros don't.
 */
import { expect, it } from 'vitest'
import { isRefundAmount } from './goods'

it.each(['0.5', '12', '12.5', '.5', '12.', '99999.99'])('accepts the refund amount %j', (text) =>
  expect(isRefundAmount(text)).toBe(true),
)

it.each(['', '.', '0', '0.', '05', '1.234', '0.123', '-1', '1e3', '12元'])('refuses the refund amount %j', (text) =>
  expect(isRefundAmount(text)).toBe(false),
)
