/*
 * Covers where a lesson's card leads, how long it lasts, and how a lesson's duration is worded.
 */
import { phone } from '@testing/phone'
import { expect, it } from 'vitest'
import { formatLessonDuration } from '@/utils/duration'
import { splitAddress } from '@/utils/url'
import { createLessonCard, landingPath, lifetimeHours } from './lessonCard'

const share = (lesson: object) => ({ lesson: { id: 7, ...lesson }, periodId: 3, sharerId: 5 })

it('keeps an outside lesson’s address whole within the scene', () => {
  // This address has its own "?" and "&", which must not split the outer query.
  const h5_url = 'https://live.example/watch?id=1&from=app'
  const { query } = splitAddress(landingPath(share({ live_type: 'vzan', mini_qrcode: h5_url })))
  expect(query).toEqual({ sharer_id: '5', live_id: '7', campPeriod: '3', h5_url })
})

it('makes no scene code for an unknown kind of lesson', async () => {
  await expect(createLessonCard(share({ live_type: 'other' }))).rejects.toThrow('no landing page')
  // The refusal comes before any request for a scene code.
  expect(phone.requests).toEqual([])
})

// From 5 March 10:30 to the end of 7 March is just under 61.5 hours, cut to 61. An unlock on the
// same day, in the past or unreadable gives 24.
it.each([
  ['2026-03-05 20:00', 24],
  ['2026-02-26 08:00', 24],
  ['待定', 24],
  ['2026-03-07 08:00', 61],
])('gives a lesson unlocking %s a card for %i hours', (unlock, hours) => {
  expect(lifetimeHours(unlock, new Date('2026-03-05T10:30').getTime())).toBe(hours)
})

it.each([
  [3600, '1小时'],
  [3659, '1小时59秒'],
  [60, '1分'],
  [0, '0秒'],
  [undefined, ''],
])('words %j seconds as %j', (seconds, text) => expect(formatLessonDuration(seconds)).toBe(text))
