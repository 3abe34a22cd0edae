/*
 * Moves the clock past the end of a year while the page is hidden, and checks which chosen ranges
 * follow it.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { monthToDate } from '@/utils/date'
import { useRunningRange } from './useRunningRange'

afterEach(() => void vi.useRealTimers())

it.each([
  ['the usual range', ['2026-12-01', '2026-12-31'], ['2027-01-01', '2027-01-02']],
  ['another start', ['2026-11-15', '2026-12-31'], ['2026-11-15', '2027-01-02']],
  ['a range that is over', ['2026-12-01', '2026-12-20'], ['2026-12-01', '2026-12-20']],
])('the next days go on: %s', (_, [start = '', end = ''], [nextStart, nextEnd]) => {
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 20) })
  const { result: range } = inPage(() => useRunningRange(monthToDate))
  range.value = { start, end }
  // Two returns, since the second must compare with the usual range of the first: the end goes
  // from 31 December to 1 January, then to 2 January.
  for (const day of [1, 2]) {
    phone.turnPage('hide')
    vi.setSystemTime(new Date(2027, 0, day))
    phone.turnPage('show')
  }
  expect(range.value).toEqual({ start: nextStart, end: nextEnd })
})
