/*
 * Tests the rules of the person form: which input is refused and with which message, what an ID
 * number fixes, when it locks, and how a record becomes form text. Tests that depend on an age set
 * the clock to 11 March 2026, and the hook below restores it after each test.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { fixedByIdCard, formOf, formProblem, isVerified } from './personForm'

afterEach(() => vi.useRealTimers())

// Each row overrides fields of one valid form, and the empty last row shows that this form passes
// unchanged. A masked ID number makes up for a blank age and sex; one of 17 characters does not.
it.each([
  [{ name: '' }, '请输入名字'],
  [{ name: '张', phone: '' }, '名字最少2个字符'],
  [{ phone: '' }, '请输入手机号'],
  [{ phone: '12800000011' }, '请输入正确的手机号'],
  [{ age: '' }, '请输入年龄'],
  [{ age: '0' }, ''],
  [{ sex: '' }, '请选择性别'],
  [{ age: '', sex: '', id_card: '330102195803120020' }, ''],
  [{ age: '', sex: '', id_card: '330102********0020' }, ''],
  [{ age: '', id_card: '33010219580312002' }, '请输入年龄'],
  [{ sex: '', id_card: '33010219580312002' }, '请选择性别'],
  [{}, ''],
])('a form with %j is refused with %j', (change, problem) => {
  const form = formOf({ name: '张德福', phone: '13800000011', age: 71, sex: '男' })
  expect(formProblem({ ...form, ...change })).toBe(problem)
})

// The first two rows lie on either side of a birthday: on 11 March 2026, somebody born on 12 March
// 1958 is still 67, and somebody born on 11 March is 68.
it.each([
  ['33010219580312001x', { age: '67', sex: '男' }],
  ['330102195803110020', { age: '68', sex: '女' }],
  ['33010219580312002', {}],
  ['330102********0020', {}],
])('the ID number %j fixes %j', (idCard, fields) => {
  vi.setSystemTime(new Date(2026, 2, 11))
  expect(fixedByIdCard(idCard)).toEqual(fields)
})

it.each([
  ['11010119600229006x', true],
  ['330102********0020', true],
  ['330102195803120021', false],
  ['330102580312002', false],
  [undefined, false],
])('locks the ID number %j: %s', (id_card, locked) => expect(isVerified({ id_card })).toBe(locked))

it('counts the age from the birth date, and keeps the relation "self"', () => {
  vi.setSystemTime(new Date(2026, 2, 11))
  // `birth_date` counts seconds, while `getTime` gives milliseconds.
  const birth_date = new Date(1958, 2, 11).getTime() / 1000
  expect(formOf({ age: 60, birth_date, relation: 0 })).toMatchObject({ age: '68', relation: 0 })
  expect([formOf({ age: 60 }).age, formOf({ age: 0 }).age]).toEqual(['60', ''])
})
