import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'

export const NONE = '无'
/** In an answer, this comes before the chosen details and is not one of them. Some customers choose no detail. */
export const SOME = '有'
export const OTHER = '其他'

export const inputList = ({ input }: HealthQuestion) => (Array.isArray(input) ? input : [input].filter(Boolean))

/** The question with this answer alone. A text typed for "其他" goes when that choice goes. */
function withAnswer(question: SignQuestion, input: string[]): SignQuestion {
  const withdrawsOther = question.multiple && !input.includes(OTHER)
  return { ...question, input, ...(withdrawsOther && { ortherRep: '' }) }
}

/** A tap on an answer itself, above its details. "有" again leaves those as they are. */
export const chooseAnswer = (question: SignQuestion, answer: string) =>
  answer === SOME && question.input.includes(SOME) ? question : withAnswer(question, [answer])

export function toggleDetail(question: SignQuestion, detail: string): SignQuestion {
  if (detail === NONE) return withAnswer(question, [NONE])
  const { input } = question
  return withAnswer(question, input.includes(detail) ? input.filter((chosen) => chosen !== detail) : [...input, detail])
}

export const markUnanswered = <Question extends HealthQuestion>(questions: Question[]): Question[] =>
  questions.map((question) => ({ ...question, red: question.input.length === 0 }))

function lacksAnswer({ type, input }: HealthQuestion) {
  if (type === 'input') return !String(input).trim()
  return (type === 'radio' || type === 'check') && !(Array.isArray(input) && input.some(Boolean))
}

/** Sets `red` on a form's open questions and clears it on the others. Blank text is no answer; unknown types need none. */
export const markOpenQuestions = (questions: HealthQuestion[]): HealthQuestion[] =>
  questions.map((question) => ({ ...question, red: lacksAnswer(question) }))

/** The answers of a sign-data question as a doctor reads them. "有" shows only where no detail says more. */
export function signAnswers(question: HealthQuestion) {
  const details = inputList(question).filter((answer) => answer !== SOME)
  return details.length ? details : inputList(question)
}

export function signAnswerText(question: HealthQuestion) {
  const other = question.ortherRep ? `（${question.ortherRep}）` : ''
  return signAnswers(question).join('，') + other
}

/** The answer of a question of a health information form. */
export function formAnswerText(question: HealthQuestion) {
  const answers = inputList(question)
  return question.type === 'check' ? answers.map((answer) => `${answer} `).join('，') : (answers[0] ?? '')
}
