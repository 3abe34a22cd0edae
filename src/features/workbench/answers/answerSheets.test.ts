/*
 * Feeds the same answers to each page's formatter and compares the results as flat strings, since
 * the pages differ in separators, numbering and the questions they leave out.
 */
import { expect, test } from 'vitest'
import { readQuestions } from '@/features/health/questions/stored'
import { archiveForm, archiveSignData, patientForm, reviewedForm, type AnsweredQuestion } from './answerSheets'

/**
 * The upload question shows who skips it: the reviewed form omits it but still numbers the next
 * one 3, while the patient form keeps it with empty lines.
 */
const form = readQuestions(
  JSON.stringify([
    { question: '不适', type: 'check', option: ['A', 'B', 'C', '其他'], input: ['C', '其他'], ortherRep: '耳鸣' },
    { question: '照片', type: 'upload' },
    { question: '病史', type: 'radio', option: ['高血压'], input: '高血压' },
    { question: '血压', type: 'input', input: '148' },
  ]),
)
const signData = [
  { question: '过敏', option: ['花粉', '海鲜', '其他'], input: ['有', '花粉', '其他'], ortherRep: '芒果' },
]

/**
 * Joins title, labelled lines and typed text with "|"; `muted` is not compared.
 */
const asText = (questions: AnsweredQuestion[]) =>
  questions.map(({ title, lines = [], typed }) =>
    [title, ...lines.map(({ label, text }) => label + text), typed ?? []].flat().join('|'),
  )

// For the patient, "芒果" replaces "有" and "其他" in sign data, but a lone "有" stays because nothing
// says more.
test.each([
  [reviewedForm(form), ['1.不适|已选：C, 其他|未选：A , B', '3.病史|已选：高血压|未选：', '4.血压|148']],
  [archiveForm(form), ['不适|已选： C , 其他 ', '病史|已选：高血压', '4.血压|148']],
  [archiveSignData(signData), ['1.过敏|已选：花粉, 其他|其他：芒果']],
  [patientForm(signData, { isSignData: true }), ['1. 过敏|已选：花粉，芒果|未选：海鲜，']],
  [patientForm([{ question: '过敏', option: [], input: ['有'] }], { isSignData: true }), ['1. 过敏|已选：有|未选：']],
  [
    patientForm(form, { isSignData: false }),
    [
      '1. 不适|已选：C，其他，耳鸣|未选：A，B，',
      '2. 照片|已选：|未选：',
      '3. 病史|已选：高血压|未选：',
      '4. 血压|已选：148',
    ],
  ],
])('answers read as each page words them (%#)', (questions, expected) => {
  expect(asText(questions)).toEqual(expected)
})
