/*
 * Pins how date texts, stamps and `Date` objects become milliseconds and how those are written out
 * again. The tables lean on one instant, 00:09:10 UTC, which is 08:09:10 at UTC+8. Texts without a
 * zone are expected at that later hour, so the tables hold only where the tests run at UTC+8; one
 * case sets the zone itself. Fake time, stubbed variables and spies are undone after each test, so
 * none leaks into the next.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { expireDateVerify, formatDate, formatIOSDate, formatTime, parseServerTime, toISO8601 } from './date'

const MOMENT = Date.UTC(2024, 2, 5, 0, 9, 10)
const FULL = 'YYYY-MM-DD HH:mm:ss'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
})

describe('parseServerTime', () => {
  // As seconds the moment is 1709597350, below 1e12, so it is multiplied by 1000; 1709597350000 is
  // kept as it is.
  it.each([
    '2024-03-05T00:09:10Z',
    '2024-03-05T00:09:10.000999Z',
    '2024-03-05T09:09:10+0900',
    '2024-03-04T19:09:10-05:00',
    '2024-03-05T08:09:10',
    '2024-03-05 08:09:10',
    '2024/3/5 8:09:10',
    'Tue, 05 Mar 2024 00:09:10 GMT',
    MOMENT / 1000,
    String(MOMENT / 1000),
    MOMENT,
    new Date(MOMENT),
  ])('reads %j', (value) => expect(parseServerTime(value)).toBe(MOMENT))

  it('reads a text without zone as Beijing time when asked, wherever the phone is', () => {
    vi.stubEnv('TZ', 'UTC')
    expect(parseServerTime('2024-03-05 00:09:10')).toBe(MOMENT)
    expect(parseServerTime('2024-03-05 08:09:10', { zone: 'beijing' })).toBe(MOMENT)
    expect(parseServerTime('2024-03-05T00:09:10Z', { zone: 'beijing' })).toBe(MOMENT)
  })
})

// 30 February fails the days-in-month check (30 > 29), while month 13 passes it and fails only in
// `Date.parse`.
it.each([
  null,
  undefined,
  ' ',
  '0001-01-01T00:00:00Z',
  '0001-01-01 00:00:00',
  'room 1',
  '2024-02-30',
  '2024-13-01',
  NaN,
])('takes %j for no date', (value) => {
  expect(parseServerTime(value)).toBeUndefined()
  expect([formatDate(value), formatTime(value), toISO8601(value)]).toEqual(['', '', ''])
})

describe('formatDate', () => {
  // In the last row `milliseconds` keeps 1709597350 unscaled, which is some 20 days after the
  // epoch.
  it.each([
    [FULL, {}, '2024-03-05 08:09:10'],
    ['Day DD at HH:mm', {}, 'Day 05 at 08:09'],
    [FULL, { chinese: true }, '2024年03月05日 08时09分10秒'],
    [FULL, { chinese: true, noZeros: true }, '2024-3-5 8:9:10'],
    ['YYYY-MM', { milliseconds: true }, '1970-01'],
  ])('fills %j with %j', (pattern, options, text) => expect(formatDate(MOMENT / 1000, pattern, options)).toBe(text))

  it('reads a birth date before 1970', () => expect(formatDate(-315619200)).toBe('1960-01-01'))
})

it.each([
  [1, '2024-03-05'],
  [2, '03-05'],
  [3, '3月5日'],
  [4, '2024-03-05 08:09:10'],
  [5, '2024-03'],
  [6, '2024/03'],
  [7, '03.05 08:09'],
  [8, '2024-03-05'],
])('formatTime lays out mode %i as %s', (mode, text) => expect(formatTime('2024-03-05 08:09:10', mode)).toBe(text))

it.each([
  ['2024-03-05 00:00:00', true, '2024-03-05T00:00:00.000+08:00'],
  ['2024-03-05 23:59:59', false, '2024-03-05'],
  [MOMENT + 7, true, '2024-03-05T08:09:10.007+08:00'],
  [100000000000, false, '5138-11-16'],
])('toISO8601 writes %j', (value, withTime, text) => expect(toISO8601(value, withTime)).toBe(text))

it('formatIOSDate needs three parts', () => {
  expect(['2024-03-05', '2024-03'].map(formatIOSDate)).toEqual(['2024/03/05', ''])
})

// Six calendar months from the faked now end on 5 September at the same second, and both ends
// count.
it.each([
  ['2024-03-05 08:09:09', false],
  ['2024-03-05 08:09:10', true],
  ['2024-09-05 08:09:10', true],
  ['2024-09-05 08:09:11', false],
  ['soon', false],
])('expireDateVerify of %j is %j', (value, expected) => {
  vi.useFakeTimers({ now: MOMENT })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(expireDateVerify(value)).toBe(expected)
})
