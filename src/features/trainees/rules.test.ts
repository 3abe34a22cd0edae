/*
 * Pins down small rules of the trainee pages in tables of input and expected result: watch times,
 * search filters, form and phone checks, tag members and stored recipients.
 */
import { expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { filterParams, firstFilter, LIST_SEARCH_TYPES } from './list/traineeFilter'
import { membersOfTags, namesText, storedRecipients } from './massMessages/recipients'
import { checkTraineeForm } from './operations/useTraineeForm'
import { watchTimeText } from './record/texts'
import { checkPhones } from './remarks/useRemarkForm'

it('words watch times', () => {
  // Zero parts are left out, so 3601 skips the minutes, but a total of zero still reads "0秒".
  expect([undefined, 0, 59, 120, 3600, 3601].map(watchTimeText)).toEqual(['0秒', '0秒', '59秒', '2分', '1时', '1时1秒'])
})

// Type "4" drops the search text "138". An index that names no entry falls back to the first type;
// "length" is there because it is a property of every array.
it.each([
  ['2', { search_field: 'phone', search: '138' }],
  ['4', { search_field: 'customer_service', search: '' }],
  ...['', '9', '-1', '1.5', 'length'].map((index) => [index, { search_field: 'wechat_userid' }] as [string, object]),
])('reads searchFieldIndex "%s"', (searchFieldIndex, params) => {
  expect(filterParams(firstFilter(LIST_SEARCH_TYPES, { searchFieldIndex, search: '138' }))).toMatchObject(params)
})

// With name and phone both blank, the name is reported first. A column with an empty id counts as
// none, and a missing one is fine where none is needed.
it.each([
  [{ name: ' ', phone: '' }, true, '请输入学员姓名'],
  [{ column: { id: '', name: '全部' } }, true, '请指定一个栏目'],
  [{ column: undefined }, false, false],
  [{ phone: ' ' }, true, '请输入手机号'],
  [{ phone: '12800000000' }, true, '请输入有效的11位手机号码'],
])('checks the trainee form with %j', (change, needsColumn, problem) => {
  const fields = { name: '何秀兰', phone: '13800000000', column: { id: 1 }, ...change }
  expect(checkTraineeForm(fields, { needsColumn })).toBe(problem)
})

// "123" is invalid too, but the blank entry is reported first. Duplicate numbers pass.
it.each([
  [['123', ''], '电话号码不能为空'],
  [['13800000000', '12800000000'], '请输入正确的手机号码'],
  [['13800000000', '13800000000'], false],
])('checks the contact phones %j', (phones, problem) => expect(checkPhones(phones)).toBe(problem))

it('gives a trainee of two tags the place of the first and the data of the last', () => {
  const tags = [
    { id: 1, students: [{ id: 7, name: '旧名' }, { id: 8 }] },
    { id: 2, students: null },
    { id: 3, students: [{ id: 7, name: '新名' }] },
  ]
  // Trainee 7 stays ahead of 8 yet takes the later name, and a tag whose students are null adds
  // nobody.
  expect(membersOfTags(tags)).toEqual([{ id: 7, nickname: '新名' }, { id: 8 }])
})

// Broken JSON and a lone object name nobody. A null entry is dropped while an empty record shows
// as "-", and of seven names six are shown before the dots.
it.each([
  ['{"id":', ''],
  ['{"id":1}', ''],
  ['[null,{"wechat_user_id":9},{}]', '9,-'],
  [[...'甲乙丙丁戊己庚'].map((nickname) => ({ nickname })), '甲,乙,丙,丁,戊,己...'],
])('names the recipients stored as %j', (stored, names) => {
  storage.set('group_send_students', stored)
  expect(namesText(storedRecipients())).toBe(names)
})
