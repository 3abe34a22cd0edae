/*
 * Checks that a template survives the trip from stored text to answerable questions and back, and
 * how a tap changes a choice's answer. The cases call the functions directly, without a page.
 */
import { expect, test } from 'vitest'
import { answerAfterTap, readTemplate, writeTemplate } from './template'

/**
 * The comma in "晨起,头晕" must survive, since only choices are split at commas. The `scale` question
 * stands for a type that is passed through untouched.
 */
const STORED = [
  { question: '症状', type: 'check', option: ['咳嗽', '发热', '无'], input: '咳嗽,发热', red: true },
  { question: '吸烟', type: 'radio', option: ['是', '否'], input: '' },
  { question: '其他', type: 'input', input: '晨起,头晕', ortherRep: '' },
  { question: '疼痛', type: 'scale', input: [3] },
]

test('a template is read for answering and written back as it was', () => {
  const male_template = JSON.stringify({ gender: 'male', questions: STORED })
  const questions = readTemplate({ male_template }, 'male') ?? []
  expect(questions.map(({ input }) => input)).toEqual([['咳嗽', '发热'], [], '晨起,头晕', [3]])
  // Compares text, so the order of keys counts too: `gender` comes first, and a replaced `input`
  // keeps its place.
  expect(writeTemplate('male', questions)).toBe(male_template)
})

test.each([
  ['', []],
  [null, []],
  ['{}', []],
  ['{"questions":', undefined],
])('the template %j gives %j', (female_template, questions) => {
  expect(readTemplate({ female_template }, 'female')).toEqual(questions)
})

test.each([
  ['check', [], '无', ['无']],
  ['check', ['咳嗽'], '无', ['无']],
  ['check', ['无'], '咳嗽', ['咳嗽']],
  ['check', ['无', '咳嗽'], '咳嗽', []],
  ['check', ['发热'], '咳嗽', ['发热', '咳嗽']],
  ['radio', ['是'], '否', ['否']],
] as const)('a %s holding %j, tapped on %s, holds %j', (type, input, option, answer) => {
  expect(answerAfterTap({ type, input: [...input] }, option)).toEqual(answer)
})
