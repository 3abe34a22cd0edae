/*
 * Pins the two decimals, as in 3 of 7 giving 42.86, and the plain "0" when nobody attended.
 */
import { expect, it } from 'vitest'
import { completionRate, watchMinutes } from './figureTexts'

it.each([
  [completionRate(3, 7), '42.86'],
  [completionRate(0, 0), '0'],
  [completionRate(2, 0), '0'],
  [watchMinutes(90), '1.50分钟'],
  [watchMinutes(120), '2分钟'],
])('writes %s', (text, expected) => expect(text).toBe(expected))
