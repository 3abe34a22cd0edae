/*
 * Runs `maskPhone` over prefixed, numeric, masked, ten-digit and absent phones; only a run of
 * eleven digits changes.
 */
import { expect, it } from 'vitest'
import { maskPhone } from './phone'

it.each([
  ['13800001111', '138****1111'],
  [13800001111, '138****1111'],
  ['+86 13800001111', '+86 138****1111'],
  ['138****1111', '138****1111'],
  ['1380000111', '1380000111'],
  [null, ''],
])('masks %j as %j', (phone, masked) => expect(maskPhone(phone)).toBe(masked))
