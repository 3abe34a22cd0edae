/*
 * Runs each input through three formatters at once, since they differ on negative and missing
 * lengths; 3605.9 also shows fractions being cut, not rounded.
 */
import { expect, it } from 'vitest'
import { clockText, formatLessonDuration, formatLiveDuration } from './duration'

it.each([
  [0, '0秒', '0秒', '00:00'],
  ['125', '2分5秒', '2分钟5秒', '02:05'],
  [3605.9, '1小时5秒', '1小时5秒', '60:05'],
  [-1, '0秒', '无效的时长', '00:00'],
  [undefined, '', '无效的时长', '00:00'],
])('words %j seconds', (seconds, ...texts) => {
  expect([formatLessonDuration(seconds), formatLiveDuration(seconds), clockText(seconds)]).toEqual(texts)
})
