/*
 * Pins down how a scheduled start is picked from a record, parsed and shown, with the label and
 * the instant checked from the same text.
 */
import { expect, it } from 'vitest'
import { pickDraftStartTimeRaw } from './record'
import { formatDraftCountdown, formatDraftStartTimeLabel, parseDraftStartTimestamp } from './schedule'

// Text without a zone is Beijing time, eight hours ahead of UTC, so 16:33 becomes 08:33Z. A
// written zone wins: 16:33 at -0200 is 18:33Z.
it.each([
  ['2026-08-06 16:33:00', '2026-08-06T08:33:00Z'],
  ['2026-08-06T16:33 (周四)', '2026-08-06T08:33:00Z'],
  ['2026-08-06T16:33:00z', '2026-08-06T16:33:00Z'],
  ['2026-08-06T16:33:00-0200', '2026-08-06T18:33:00Z'],
  ['2026/08/06 16:33', '2026-08-06T08:33:00Z'],
])('counts down from %s to %s and shows the digits as written', (text, instant) => {
  expect(parseDraftStartTimestamp(text)).toBe(Date.parse(instant))
  expect(formatDraftStartTimeLabel(text)).toBe('直播时间：2026年08月06日 16:33')
})

// Hours don't roll over into days: 360,000 / 3600 gives 100.
it.each([
  [0, '直播准备中'],
  [125, '00 : 02 : 05'],
  [360_000, '100 : 00 : 00'],
])('shows %i seconds as %s', (seconds, text) => expect(formatDraftCountdown(seconds)).toBe(text))

it('skips a start in the year 1 for the next field', () => {
  const record = { start_time: '0001-01-01T00:00:00Z', unlock_time: ' ', live: { unlock_time: ' 2026-08-06 16:33 ' } }
  expect(pickDraftStartTimeRaw(record)).toBe('2026-08-06 16:33')
})
