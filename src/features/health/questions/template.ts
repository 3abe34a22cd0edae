import type { HealthQuestion } from '@/api/types/healthQuestion'
import type { HealthCollectTemplate } from '@/api/types/packages'
import { asList, isRecord, parseJson } from '@/utils/loose'
import { NONE } from './answers'

export type Gender = 'male' | 'female'

export const genderOfSex = (sex: string): Gender => (sex === '男' ? 'male' : 'female')

/** The server refuses `healthCollect` with this code, and no message shows, while it generates the questionnaire. */
export const TEMPLATE_NOT_READY = 400111

export const STILL_GENERATING = '该健康表尚未生成完毕'

/** Empty when there is no questionnaire and none is on its way. */
export function questionnaireStatus({ male_template, female_template, status }: HealthCollectTemplate) {
  if (male_template || female_template || status === '已生成') return '已生成'
  return status === '生成中' ? status : ''
}

export const isChoice = ({ type }: Pick<HealthQuestion, 'type'>) => type === 'check' || type === 'radio'

/** A template may hold questions of a type that this version cannot show; they travel along untouched. */
export const isAnswerable = (question: HealthQuestion) => isChoice(question) || question.type === 'input'

function chosenOptions(input: unknown) {
  return typeof input === 'string' ? input.split(',').filter(Boolean) : (asList(input) as string[])
}

/** A template's questions ready to be answered: a choice's `input` becomes a list, and all else stays as it is. */
export function templateQuestions(stored: unknown): HealthQuestion[] {
  const questions = asList(stored).filter(isRecord) as unknown[] as HealthQuestion[]
  return questions.map((question) => {
    if (isChoice(question))
      return { ...question, option: asList(question.option), input: chosenOptions(question.input) }
    return question.type === 'input' ? { ...question, input: question.input ?? '' } : { ...question }
  })
}

/** The questions for one gender: none when there is no such template, undefined when its text does not parse. */
export function readTemplate(record: HealthCollectTemplate | null | undefined, gender: Gender) {
  const text = record?.[`${gender}_template`]
  if (!text) return []
  const template = parseJson(text)
  return isRecord(template) ? templateQuestions(template.questions) : undefined
}

export function writeTemplate(gender: Gender, questions: HealthQuestion[]) {
  const stored = questions.map((question) =>
    isChoice(question) ? { ...question, input: chosenOptions(question.input).join(',') } : question,
  )
  return JSON.stringify({ gender, questions: stored })
}

/** The answer of a choice after a tap on one of its options. "无" excludes every other. */
export function answerAfterTap({ type, input }: Pick<HealthQuestion, 'type' | 'input'>, option: string): string[] {
  if (type === 'radio' || option === NONE) return [option]
  const chosen = chosenOptions(input)
  const toggled = chosen.includes(option) ? chosen.filter((other) => other !== option) : [...chosen, option]
  return toggled.filter((other) => other !== NONE)
}
