/*
 * Checks how class times are read, drafted and limited by running the helpers on literal values.
 * The table cases feed in full date-times, bare days, clock times and plain text. Drafts depend on
 * today's date, so those cases fix the clock first, and real timers come back after every test.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { clockOf, draftWindow, pickerLimits, windowProblem } from './classWindow'

const day = { startDate: '2025-03-01', endDate: '2025-03-01' }

afterEach(() => vi.useRealTimers())

describe('the class window', () => {
  it.each([
    ['2025-03-01T09:30:00Z', '09:30'],
    ['2025-3-1 9:5', '09:05'],
    ['2025-03-01', '00:00'],
    ['9:30:00', '09:30'],
    ['上午', '上午'],
    [undefined, ''],
  ])('shows %s as %s', (value, text) => expect(clockOf(value)).toBe(text))

  // The saved end "上午" is no HH:mm time, so 23:59 takes its place. In the last row the lesson
  // ended before the fixed today, so its end day moves up to 03-01 while 21:00 stays.
  it.each([
    [{}, undefined, { ...day, startTime: '09:00', endTime: '23:59' }],
    [{}, { start: '10:15', end: '上午' }, { ...day, startTime: '10:15', endTime: '23:59' }],
    [
      { unlock_time: '2025-3-4 8:00', live_end_time: '2025-03-05 01:30:00' },
      undefined,
      { startDate: '2025-03-04', startTime: '08:00', endDate: '2025-03-05', endTime: '01:30' },
    ],
    [
      { unlock_time: '2025-02-26 08:00', end_time: '2025-02-27 21:00:00' },
      undefined,
      { startDate: '2025-02-26', startTime: '08:00', endDate: '2025-03-01', endTime: '21:00' },
    ],
  ])('starts from the lesson %j and the saved times %j', (lesson, saved, draft) => {
    vi.useFakeTimers({ now: new Date('2025-03-01T12:00:00') })
    expect(draftWindow({ id: 1, ...lesson }, saved)).toEqual(draft)
  })

  it('must end after it starts, and on a single day the pickers see to that', () => {
    const draft = { ...day, startTime: '09:00', endTime: '09:00' }
    expect(windowProblem(draft)).toBe('结束时间必须晚于开课时间')
    expect(pickerLimits(draft)).toEqual({ latestStart: '08:59', earliestEnd: '09:01' })
    // A minute before 00:00 or after 23:59 would leave the day, so both limits stop at its edge.
    expect(pickerLimits({ ...day, startTime: '23:59', endTime: '00:00' })).toEqual({
      latestStart: '00:00',
      earliestEnd: '23:59',
    })

    const overnight = { ...draft, endDate: '2025-03-02' }
    expect([windowProblem(overnight), pickerLimits(overnight)]).toEqual(['', {}])
  })
})
