/*
 * Pins sample states to their tones: 待商家确认 does not contain 待确认 and so stays blue, like a missing
 * state.
 */
import { expect, test } from 'vitest'
import { stateTone } from './stateTone'

test.each([
  ['待确认', 'warning'],
  ['待商家确认', 'blue'],
  ['订单待付款', 'warning'],
  ['待退款', 'blue'],
  ['已退款', 'neutral'],
  ['已拒绝', 'danger'],
  ['已完成', 'success'],
  [undefined, 'blue'],
])('the state %s is %s', (state, tone) => expect(stateTone(state)).toBe(tone))
