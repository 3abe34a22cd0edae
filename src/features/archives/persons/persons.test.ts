/*
 * Checks the rules for a customer's persons: when an age counts as known, when a typed person
 * matches a recorded one, what the form objects to, and how stored health answers return to their
 * questions.
 */
import { expect, it, vi } from 'vitest'
import { isOnRecord } from '@/features/health/family/onRecord'
import { personFields, personProblem } from '../wizard/recipient'
import { personForm, personFormProblem, restoredSignData } from './personForm'
import { isComplete, withAge } from './persons'

// `withAge` ignores a stored `age` and works only from the birth date or ID number. A baby born
// 86,400 seconds ago is therefore 0 and complete, while a bare `age: 0` becomes undefined.
it('takes a computed 0 as an age, and a stored 0 as none', () => {
  const person = { id: 1, name: '李小宝', phone: '13800000021', sex: '男', age: 0 }
  const infant = { ...person, birth_date: Date.now() / 1000 - 86_400 }
  expect([isComplete(withAge(infant)), isComplete(withAge(person))]).toEqual([true, false])
  expect(personProblem(personFields(infant), false)).toBeUndefined()
  expect(personProblem(personFields(person), false)).toBe('请输入用药人年龄')
  expect(personProblem(personFields({ ...infant, id_card: '3301' }), true)).toBe('请输入正确的身份证号码')
})

it.each([
  ['34', { age: 35 }, true],
  ['', { age: 35 }, true],
  ['53', { age: 35 }, false],
  ['35', {}, false],
  ['35', { age: 35, phone: '13800000022' }, false],
  ['35', { age: 35, id_card: '330102199001010011' }, true],
])('looks for a typed person of "%s" years in %j: %s', (age, fields, found) => {
  // Ages depend on today, so the clock is set to 1 June 2026; months count from 0, which makes 5
  // June.
  vi.useFakeTimers({ now: new Date(2026, 5, 1) })
  const person = { name: '李小宝', phone: '13800000021', sex: '男' }
  expect(isOnRecord({ ...person, age })({ id: 1, ...person, ...fields })).toBe(found)
})

// Each case spoils or changes one valid person. The first ID number has 13 as its month; the
// second, from 1899 with a small "x", passes and makes up for the missing age.
it.each([
  [{ name: ' ' }, '请输入姓名'],
  [{ age: 0 }, '请输入年龄'],
  [{ id_card: '330102195813120020' }, '请输入正确的身份证号'],
  [{ age: 0, id_card: '33010218990312002x' }, undefined],
  [{ phone: '' }, '请输入手机号'],
  [{ phone: '12800000001' }, '请输入正确的手机号'],
])('judges a person with %j', (fields, problem) => {
  expect(personFormProblem(personForm({ name: '李', age: 35, phone: '13800000001', ...fields }))).toBe(problem)
})

it('does not check an ID number that is on record as it stands', () => {
  const person = { name: '李', id_card: '330102580312002', phone: '13800000001' }
  expect(personFormProblem(personForm({ ...person, age: 68 }), person)).toBeUndefined()
  // The 15-digit number is accepted but tells no age, so the form still asks for one.
  expect(personFormProblem(personForm(person), person)).toBe('请输入年龄')
})

it('restores stored answers by their field, whatever their order', () => {
  const stored = [
    { field: 'unknown', input: ['是'] },
    { field: 'is_normal_liver_function' },
    { field: 'allergy_history', input: ['有', '其他'], ortherRep: '芒果' },
  ]
  // `allergy_history` is stored last yet fills the first question, and the unknown field adds
  // none. The entry without `input` must still end up with an array, or `join` would throw.
  const questions = restoredSignData(JSON.stringify(stored))
  expect(questions.map(({ input }) => input.join())).toEqual(['有,其他', '无', '无', '', '正常', '否'])
  expect(questions[0]?.ortherRep).toBe('芒果')
})
