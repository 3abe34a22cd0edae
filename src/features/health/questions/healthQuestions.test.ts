/*
 * Tests the health questions from answering to display: taps on answers, marking and hiding,
 * loading the choices, repairing stored JSON, and wording answers for a reader. Most cases start
 * from the default sign data, so a change to those defaults shows up here too.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { describe, expect, it, vi } from 'vitest'
import type { SignQuestion } from '@/api/types/healthQuestion'
import { chooseAnswer, formAnswerText, markUnanswered, signAnswerText, toggleDetail } from './answers'
import { defaultSignData, shownForSex } from './signData'
import { readQuestions, readSignData } from './stored'
import { useSignData } from './useSignData'

/**
 * The first default question with another answer. Its remaining fields stay at their defaults, so
 * `toEqual` also notices when a tap changes something besides the answer.
 */
const allergy = (input: string[], ortherRep = '') => ({ ...defaultSignData()[0], input, ortherRep }) as SignQuestion

describe('answering', () => {
  const answered = allergy(['有', '花粉', '其他'], '芒果')

  it.each([
    ['"有" again', chooseAnswer(answered, '有'), answered],
    ['"无"', chooseAnswer(answered, '无'), allergy(['无'])],
    ['the detail "无"', toggleDetail(answered, '无'), allergy(['无'])],
    ['"其他" again', toggleDetail(answered, '其他'), allergy(['有', '花粉'])],
    ['a chosen detail', toggleDetail(answered, '花粉'), allergy(['有', '其他'], '芒果')],
    ['a new detail', toggleDetail(answered, '海鲜'), allergy(['有', '花粉', '其他', '海鲜'], '芒果')],
  ])('a tap on %s keeps the free text only with "其他"', (_, changed, expected) => expect(changed).toEqual(expected))

  it('marks exactly the unanswered questions', () => {
    // The second question is answered but still marked, which shows that an old mark is cleared
    // and not just left alone.
    const marked = markUnanswered([allergy([]), { ...allergy(['无']), red: true }])
    expect(marked.map(({ red }) => red)).toEqual([true, false])
  })

  it('hides the pregnancy question from a man and keeps its answer', () => {
    const questions = shownForSex(defaultSignData(), '男')
    expect(questions.filter(({ show }) => !show)).toMatchObject([{ question: '是否怀孕', input: ['否'] }])
  })
})

it('takes an allergy in words while the list of allergies cannot be loaded', async () => {
  // Only the allergy list fails; every other request gets the same single choice.
  phone.server = ({ url }) => (url.includes('allergy') ? { status: 500 } : { body: { data: [{ value: '高血压' }] } })
  const { result: signData } = inPage(() => useSignData(() => '女'))
  await vi.waitFor(() => expect(signData.questions[1]?.option).toEqual(['高血压']))
  // One first choice per question, in order. The failed allergy list still offers "其他", under
  // which an allergy can be typed; the two loaded lists follow, then the three questions with
  // fixed choices.
  expect(signData.questions.map(({ option }) => option[0])).toEqual(['其他', '高血压', '高血压', '正常', '正常', '是'])
})

describe('stored questions', () => {
  // Nothing stored, JSON cut off midway, an object instead of a list, an empty list, and a list
  // without a single question all count as no sign data.
  it.each(['', '[{"question":"乙肝', '{"a":1}', '[]', '[null, 3]'])('%j gives the default sign data', (json) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
    expect(readSignData(json)).toEqual(defaultSignData())
    expect(readQuestions(json)).toEqual([])
    // The cut-off row contains this word, so a warning that quoted the stored text would put
    // somebody's health data into the log.
    expect(JSON.stringify(warn.mock.calls)).not.toContain('乙肝')
  })

  it('fills in missing keys and keeps unknown ones', () => {
    // A single text becomes a list, and the missing keys get neutral values rather than the
    // defaults of the question with the same name. The unknown `hide` must survive, or saving
    // would drop it.
    expect(readSignData('[{"question":"肝功能","input":"异常","hide":1}]')).toEqual([
      { question: '肝功能', field: '', option: [], multiple: false, input: ['异常'], show: true, hide: 1 },
    ])
  })

  it.each([
    [signAnswerText, { input: ['有', '花粉', '其他'], ortherRep: '芒果' }, '花粉，其他（芒果）'],
    [signAnswerText, { input: ['无'] }, '无'],
    [signAnswerText, { input: ['有'] }, '有'],
    [signAnswerText, { input: null }, ''],
    [formAnswerText, { type: 'check', input: ['头晕', '乏力'] }, '头晕 ，乏力 '],
    [formAnswerText, { type: 'radio', input: ['偶尔', '从不'] }, '偶尔'],
    [formAnswerText, { type: 'radio', input: '偶尔' }, '偶尔'],
    [formAnswerText, { type: 'input', input: 135 }, '135'],
  ])('words answer %#', (word, stored, text) => {
    // The answers pass through `readQuestions` first, as stored ones do, so `null` and the number
    // 135 are covered in the shape they have after reading. `%#` numbers the cases, since each row
    // begins with a function.
    expect(readQuestions(JSON.stringify([stored])).map(word)).toEqual([text])
  })
})
