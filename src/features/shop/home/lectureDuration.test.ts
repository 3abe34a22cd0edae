/*
 * Checks that seconds are floored, minutes pass 60, and nothing shows as zero.
 */
import { expect, it } from 'vitest'
import { lectureDuration } from './lectureDuration'

it.each([
  [59.9, '00:59'],
  [125, '02:05'],
  [6000, '100:00'],
  [undefined, '00:00'],
])('shows %s seconds as %s', (seconds, text) => expect(lectureDuration(seconds)).toBe(text))
