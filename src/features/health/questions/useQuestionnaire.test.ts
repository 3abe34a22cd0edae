/*
 * Drives the questionnaire inside a simulated page, with `phone.server` answering its requests.
 * The first test walks one questionnaire through failure, generation and success by loading again;
 * the second changes the person's package and sex and watches which questions follow.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { storage } from '@/platform/storage'
import { useQuestionnaire } from './useQuestionnaire'

const templateOf = (question: string) => JSON.stringify({ questions: [{ question, type: 'input', input: '' }] })
const TEMPLATES = { male_template: templateOf('是否吸烟'), female_template: templateOf('是否怀孕') }

function open(person: { package?: number; sex?: string }) {
  storage.set('Authorization', 'token')
  const { result } = inPage(() =>
    useQuestionnaire(
      () => person.package,
      () => person.sex,
    ),
  )
  return { questionnaire: result, asked: () => result.questions.map(({ question }) => question) }
}

it('says why there are no questions, and holds up only who has not been told of a failure', async () => {
  // Taken one per request: the first by the load on opening, the others by the explicit `load`
  // calls below.
  const answers = [
    { status: 500, body: { code: 500 } },
    { status: 400, body: { code: 400111 } },
    { body: { code: 200, data: { status: '生成中' } } },
    { body: { code: 200, data: TEMPLATES } },
  ]
  phone.server = () => answers.shift() ?? {}
  const { questionnaire, asked } = open({ package: 1, sex: '男' })
  expect([questionnaire.problem, questionnaire.obstacle()]).toEqual(['加载中，请稍候', '加载中，请稍候'])
  await vi.waitFor(() => expect(questionnaire.problem).toBe('健康信息表加载失败'))
  // The first call reports the failure and remembers that it did, so the second lets the form go.
  expect([questionnaire.obstacle(), questionnaire.obstacle()]).toEqual(['健康信息表加载失败', ''])
  // Code 400111 and a plain "生成中" status must look the same from outside.
  for (const _ of ['refused', 'answered']) {
    await questionnaire.load()
    expect(questionnaire).toMatchObject({ status: '生成中', problem: '该健康表尚未生成完毕' })
    expect(questionnaire.obstacle()).toBe('')
  }
  await questionnaire.load()
  expect(questionnaire).toMatchObject({ status: '已生成', problem: '' })
  expect(asked()).toEqual(['是否吸烟'])
})

it('asks by sex, and nothing without a package', async () => {
  phone.server = () => ({ body: { code: 200, data: TEMPLATES } })
  const person = reactive({ package: undefined as number | undefined, sex: '女' })
  const { questionnaire, asked } = open(person)
  await vi.waitFor(() => expect(questionnaire.problem).toBe(''))
  expect(phone.requests).toEqual([])

  person.package = 1
  await vi.waitFor(() => expect(asked()).toEqual(['是否怀孕']))
  person.sex = '男'
  // No waiting here: both templates came with the one answer, and the watcher on sex runs
  // synchronously. A changed package needs a new load, hence `waitFor` below.
  expect(asked()).toEqual(['是否吸烟'])
  person.package = undefined
  await vi.waitFor(() => expect(asked()).toEqual([]))
})
