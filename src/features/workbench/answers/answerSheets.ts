import type { HealthQuestion } from '@/api/types/healthQuestion'
import { inputList, OTHER, signAnswers, SOME } from '@/features/health/questions/answers'

/** A question with its answer, as a doctor or an agent reads it. */
export interface AnsweredQuestion {
  title: string
  lines?: { label: string; text: string; muted?: boolean }[]
  /** The text of a read-only box. */
  typed?: string
}

const chosen = (text: string, label = '已选：') => ({ label, text })
const notChosen = (text: string) => ({ label: '未选：', text, muted: true })

const numbered = ({ question }: HealthQuestion, index: number) => `${index + 1}.${question}`

const unchosenOptions = (question: HealthQuestion) =>
  question.option.filter((option) => !inputList(question).includes(option))

const typedAnswer = (question: HealthQuestion, index: number): AnsweredQuestion => ({
  title: numbered(question, index),
  typed: inputList(question).join(''),
})

/** A shared form under review. A question of an unknown type is left out but keeps its number. */
export const reviewedForm = (questions: HealthQuestion[]) =>
  questions.flatMap((question, index): AnsweredQuestion[] => {
    if (question.type === 'input') return [typedAnswer(question, index)]
    if (question.type !== 'check' && question.type !== 'radio') return []
    const lines = [chosen(inputList(question).join(', ')), notChosen(unchosenOptions(question).join(' , '))]
    return [{ title: numbered(question, index), lines }]
  })

export const archiveSignData = (questions: HealthQuestion[]) =>
  questions.map((question, index): AnsweredQuestion => {
    const other = question.ortherRep ? [chosen(question.ortherRep, '其他：')] : []
    return { title: numbered(question, index), lines: [chosen(signAnswers(question).join(', ')), ...other] }
  })

export const archiveForm = (questions: HealthQuestion[]) =>
  questions.flatMap((question, index): AnsweredQuestion[] => {
    const { type, question: title } = question
    const answers = inputList(question)
    if (type === 'check')
      return [{ title, lines: [chosen(answers.map((answer) => `${answer} `).join(', '), '已选： ')] }]
    if (type === 'radio') return [{ title, lines: [chosen(answers[0] ?? '')] }]
    return type === 'input' ? [typedAnswer(question, index)] : []
  })

/** In sign data the free text takes the place of "有" and "其他", if anything says more; in a form it follows "其他". */
function patientAnswers(question: HealthQuestion, isSignData: boolean) {
  const answers = inputList(question)
  const marks = isSignData ? [SOME, OTHER] : [OTHER]
  if (!answers.some((answer) => marks.includes(answer))) return answers
  const kept = isSignData ? answers.filter((answer) => !marks.includes(answer)) : answers
  const details = [...kept, question.ortherRep].filter(Boolean)
  return details.length ? details : answers
}

/** What the patient of a prescription has answered, in a health information form or else in the sign data. */
export const patientForm = (questions: HealthQuestion[], { isSignData }: { isSignData: boolean }) =>
  questions.map((question, index): AnsweredQuestion => {
    const lines = [chosen(patientAnswers(question, isSignData).join('，'))]
    const rest = unchosenOptions(question).map((option) => `${option}，`)
    return {
      title: `${index + 1}. ${question.question}`,
      lines: question.type === 'input' ? lines : [...lines, notChosen(rest.join(''))],
    }
  })
