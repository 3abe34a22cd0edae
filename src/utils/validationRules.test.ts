/*
 * Runs each rule over values that must pass and values that must fail.
 */
import { expect, it } from 'vitest'
import { validationRules } from './validationRules'

/**
 * `minLength` is a factory, so a built rule takes its place and the table can treat it like the
 * others.
 */
const rules = { ...validationRules, minLength: validationRules.minLength(2, '姓名') }

it.each<[keyof typeof rules, unknown[], unknown[]]>([
  ['required', [0, false, ' '], ['']],
  ['phone', ['13800001111', 19900001111], ['12800001111', '138000011112']],
  [
    'phoneOrLandline',
    ['13800001111', '0571-88886666-12', '01088886666', '400-123-4567', '8001234567', '9555'],
    ['12800001111', '120'],
  ],
  ['idCard', ['11010119900231123X'], ['11010119900101123x', '110101199013011234', '110101189001011234']],
  ['email', ['wang_f.1@mail.example.cn'], ['wang@example', 'wang+1@example.cn']],
  ['number', ['0', '12.', 12.34], ['1.234', '.5', '-1']],
  ['positiveNumber', ['0.01'], ['0', '0.00', '1.234']],
  ['minLength', ['王芳'], ['王', '𠮷']],
])('%s passes %j and fails %j', (name, good, bad) => {
  // Null and undefined are added to the bad values of every rule; what is left must equal the good
  // ones, order included.
  expect([...good, ...bad, null, undefined].filter(rules[name].validate)).toEqual(good)
})

it('names the field and the length', () => expect(rules.minLength.message).toBe('姓名最少2个字符'))
