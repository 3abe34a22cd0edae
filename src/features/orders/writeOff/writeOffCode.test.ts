/*
 * Checks which scanned texts `readWriteOffCode` takes as a type with a code, trimmed and turned
 * into text.
 */
import { expect, it } from 'vitest'
import { readWriteOffCode } from './writeOffCode'

it.each([
  [' {"type":" pickup ","code":" 88 "} ', { type: 'pickup', code: '88' }],
  ['{"type":"coupon","code":1024}', { type: 'coupon', code: '1024' }],
  ['{"type":"coupon","code":"0"}', { type: 'coupon', code: '0' }],
])('reads %s', (text, code) => expect(readWriteOffCode(text)).toEqual(code))

// The number 0 counts as no code, while the text "0" above is a valid one.
it.each([
  '',
  '1024',
  'https://qihe.invalid',
  '[{"type":"coupon","code":1}]',
  '{"type":"coupon"}',
  '{"type":"coupon","code":0}',
  '{"type":"coupon","code":" "}',
  '{"type":1,"code":1}',
])('refuses %j', (text) => expect(readWriteOffCode(text)).toBeUndefined())
