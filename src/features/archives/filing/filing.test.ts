/*
 * Covers the rules by which an archive's health answers are started, merged with the person's
 * record and validated, and which address is sent along. The merge weighs three states: the record
 * as it was when the archive was answered, the answers given there, and the record now. Most cases
 * build a person from a small `health_json` and compare only fields or joined texts.
 */
import { expect, it } from 'vitest'
import { ref } from 'vue'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import { addressOf, tableAddress } from '../shareTable/shareTable'
import { buildSignData, signDataOf, validateQuestionnaire } from './questions'

// Broken JSON falls back to the usual six questions, but a valid empty list counts as the person's
// own and gives none. For a man the pregnancy question is dropped, so 6 becomes 5 and the stored
// pair becomes 1.
it.each([
  [{ sex: '女' }, 6],
  [{}, 6],
  [{ sex: '男' }, 5],
  [{ health_json: '{broken' }, 6],
  [{ health_json: '[]' }, 0],
  [{ sex: '男', health_json: '[{"field":"is_pregnant"},{"field":"own"}]' }, 1],
])('starts the sign data of %j with %i questions', (person, count) => {
  expect(buildSignData(person)).toHaveLength(count)
})

// The optional fourth value is the record at the time of the archive. With 青霉素 on it then and 无
// now, 青霉素 is withdrawn and only the newly typed 花粉 survives. Free texts are compared by whole
// names: 芒果 is already covered by "芒果、桃", while 桃 and 核桃 are two allergies.
it.each([
  ['有,花粉', '无', '有,花粉'],
  ['有,花粉', '有,青霉素', '有,青霉素,花粉'],
  ['无', '有,青霉素', '有,青霉素'],
  ['有,青霉素,花粉', '无', '有,花粉', '有,青霉素'],
  ['有,其他:桃', '有,其他:虾', '有,其他:虾；桃'],
  ['有,其他:桃', '无', '有,其他:桃', '有,其他:虾'],
  ['有,其他:虾；桃', '有,其他:虾', '有,其他:虾；桃'],
  ['无:桃', '有,青霉素', '有,青霉素'],
  ['有,其他:芒果、桃', '有,其他:芒果', '有,其他:芒果、桃'],
  ['有,其他:核桃', '有,其他:桃', '有,其他:桃；核桃'],
])('joins the allergies "%s" of an archive with the new "%s" on record: "%s"', (typed, now, joined, before = '无') => {
  const person = (allergies: string) => {
    const [input = '', ortherRep = ''] = allergies.split(':')
    const allergy = { field: 'allergy_history', multiple: true, input: input.split(','), ortherRep }
    return { id: 1, sex: '女', health_json: JSON.stringify([allergy, { field: 'liver', input: ['正常'] }]) }
  }
  const [allergy, liver] = buildSignData(person(typed))
  // The record says 正常 both before and now, which is no news, so the 异常 entered for the archive
  // has to stand.
  const list = [allergy, { ...liver, input: ['异常'] }] as SignQuestion[]
  const answers = signDataOf(person(now), { person: person(before), list })
  const texts = answers.map(({ input, ortherRep }) => [input.join(), ortherRep].filter(Boolean).join(':'))
  expect(texts).toEqual([joined, '异常'])
})

it('brings a stored archive up to date, without asking again what is blank on record', () => {
  const person = (...answers: string[]) => {
    const fields = ['is_pregnant', 'is_normal_liver_function', 'allergy_history']
    const list = fields.map((field, at) => ({ field, input: [answers[at]], multiple: at === 2 }))
    return { id: 1, sex: '女', health_json: JSON.stringify(list) }
  }
  const list = buildSignData(person('否', '异常', '有'))
  // Single choices follow the record, so 是 replaces 否, but a blank there leaves 异常 alone. The
  // multiple question is joined instead, and 无 on record does not cancel 有.
  const answers = signDataOf(person('是', '', '无'), { person: {}, list })
  expect(answers.map(({ input }) => input.join())).toEqual(['是', '异常', '有'])
})

it('takes over what is on record only now, and asks of pregnancy when the sex has been corrected', () => {
  const allergies = JSON.stringify([{ field: 'allergy_history', multiple: true, input: ['有', '青霉素'] }])
  // `last` serves both as the earlier record and as the source of the archive's answers, so
  // whatever differs in the result comes from `person`.
  const fields = (person: object, last: object) =>
    signDataOf(person, { person: last, list: buildSignData(last) }).map(({ field }) => field)
  expect(fields({ health_json: allergies }, { health_json: '[]' })).toEqual(['allergy_history'])
  expect(fields({ sex: '女' }, { sex: '男' })).toContain('is_pregnant')
  expect(fields({ sex: '男' }, { sex: '女' })).not.toContain('is_pregnant')
})

it.each<[HealthQuestion['type'], HealthQuestion['input'], boolean]>([
  ['check', [''], true],
  ['check', ['无'], false],
  ['radio', [], true],
  ['radio', '是', true],
  ['input', '  ', true],
  ['input', '无', false],
  [undefined, '', false],
])('a %s question with the answer %j is open: %s', (type, input, open) => {
  // `red` starts as the opposite of what is expected, which shows that the validation both sets
  // and clears it.
  const questions = ref<HealthQuestion[]>([{ question: '', option: [], type, input, red: !open }])
  expect(Boolean(validateQuestionnaire(questions))).toBe(open)
  expect(questions.value[0]?.red).toBe(open)
})

it("sends the entered address, else the trainee's, and none without a receiver", () => {
  const user = { address: { name: '李秀英', region: ['浙江省', '杭州市'] as never } }
  const sent = (address: object) => tableAddress(addressOf({ user, address }))
  expect(sent({})).toEqual({ name: '李秀英', phone: '', region: '浙江省 杭州市', address: '' })
  // A phone alone already counts as an entered address. The trainee's name is not filled in, so
  // there is no receiver.
  expect(sent({ phone: '13800000001' })).toBeNull()
})
