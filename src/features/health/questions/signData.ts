/*
 * Provides the sign data that a person starts with: three history questions answered "无", then
 * three single choices with a preset answer. `shownForSex` works on such a list afterwards and
 * changes only whether the pregnancy question is visible.
 */
import type { SignQuestion } from '@/api/types/healthQuestion'
import { NONE } from './answers'

export const PREGNANCY = 'is_pregnant'

/** The choices of the history questions come from the content service. */
export const HISTORY_SOURCES = [
  { field: 'allergy_history', question: '过敏史', entry: 'getAHistoryList' },
  { field: 'family_medical_history', question: '家族病史', entry: 'getBHistoryList' },
  { field: 'past_medical_history', question: '过往病史', entry: 'getCHistoryList' },
] as const

const SINGLE_CHOICES = [
  { field: 'is_normal_liver_function', question: '肝功能', option: ['正常', '异常'], input: ['正常'] },
  { field: 'is_normal_kidney_function', question: '肾功能', option: ['正常', '异常'], input: ['正常'] },
  { field: PREGNANCY, question: '是否怀孕', option: ['是', '否'], input: ['否'] },
]

export function defaultSignData(): SignQuestion[] {
  // `option` starts empty because these choices are loaded separately, while the preset answer "无"
  // holds even before they arrive.
  const histories = HISTORY_SOURCES.map(({ field, question }) => ({
    field,
    question,
    option: [],
    input: [NONE],
    ortherRep: '',
    multiple: true,
  }))
  // This copy is shallow: each call shares the `option` and `input` arrays of the constant.
  // Replace them rather than change them in place, or later defaults would change too.
  const choices = SINGLE_CHOICES.map((question) => ({ ...question, multiple: false }))
  return [...histories, ...choices].map((question) => ({ ...question, red: false, show: true }))
}

/** Only women are asked about pregnancy; the hidden question keeps its answer. */
export const shownForSex = (questions: SignQuestion[], sex: string) =>
  questions.map((question) => (question.field === PREGNANCY ? { ...question, show: sex === '女' } : question))
