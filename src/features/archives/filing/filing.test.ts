import { expect, it } from 'vitest'
import { ref } from 'vue'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import { addressOf, tableAddress } from '../shareTable/shareTable'
import { buildSignData, signDataOf, validateQuestionnaire } from './questions'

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

it('keeps what was answered about a person, but for what is new on record', () => {
  const record = (id: number, allergy: string[]) => {
    const health_json = JSON.stringify([
      { field: 'allergy_history', input: allergy },
      { field: 'liver', input: ['正常'] },
    ])
    return { id, sex: '女', health_json }
  }
  const last = record(1, ['无'])
  const answers = buildSignData(last).map((question) => ({ ...question, input: ['有', '花粉'] }))
  const inputs = (person: object) => signDataOf(person, last, answers).map(({ input }) => input.join())
  expect(inputs(last)).toEqual(['有,花粉', '有,花粉'])
  expect(inputs(record(1, ['有', '青霉素']))).toEqual(['有,青霉素', '有,花粉'])
  expect(inputs(record(2, ['无']))).toEqual(['无', '正常'])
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
  const questions = ref<HealthQuestion[]>([{ question: '', option: [], type, input, red: !open }])
  expect(Boolean(validateQuestionnaire(questions))).toBe(open)
  expect(questions.value[0]?.red).toBe(open)
})

it("sends the entered address, else the trainee's, and none without a receiver", () => {
  const user = { address: { name: '李秀英', region: ['浙江省', '杭州市'] as never } }
  const sent = (address: object) => tableAddress(addressOf({ user, address }))
  expect(sent({})).toEqual({ name: '李秀英', phone: '', region: '浙江省 杭州市', address: '' })
  expect(sent({ phone: '13800000001' })).toBeNull()
})
