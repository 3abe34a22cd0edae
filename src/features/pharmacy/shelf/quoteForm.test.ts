/*
 * Follows quotes from the stored record through the form to the fields that are sent, and checks
 * what a change of status does to the stock.
 */
import { expect, test } from 'vitest'
import { changeStatus, quoteFields, quoteFormOf } from './quoteForm'

// Zeros are the risk here: stock 0 must not become the default 1000, while limit 0 shows as an
// empty field and returns as 0. The year 1 date is sent as null.
test('a stored quote is saved back as it was, with stock 0 and no limit', () => {
  const stored = { status: 'booking', commitment: '假一赔千', price: 12.34, stock: 0, limit: 0, source: '厂家' }
  const form = quoteFormOf({ id: 1, ...stored, expire: '0001-01-01T00:00:00Z' })
  expect(form.limit).toBe('')
  expect(quoteFields(form)).toEqual({ ...stored, saleStatus: 4, quality: 3, expire: null })
})

test('unknown texts leave the first status and commitment, and a date is sent as its first moment', () => {
  const fields = quoteFields({ ...quoteFormOf({ id: 1, status: 'gone', commitment: '正品' }), expire: '2027-03-01' })
  expect(fields).toMatchObject({ status: 'retail', saleStatus: 1, commitment: '假一赔十', quality: 1, stock: 1000 })
  expect(fields.expire).toMatch(/^2027-03-01T00:00:00.000[+-]/)
})

// Only leaving a stock of 0 for another status restocks, to 999.
test.each([
  ['retail', 50, 'out-of-stock', 0],
  ['out-of-stock', 0, 'retail', 999],
  ['retail', 50, 'batch', 50],
  ['retail', 0, 'retail', 0],
] as const)('%s with stock %i changed to %s has stock %i', (status, stock, next, expected) => {
  const form = quoteFormOf({ id: 1, status, stock })
  changeStatus(form, next)
  expect(form.stock).toBe(expected)
})
