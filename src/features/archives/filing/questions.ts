import type { Ref } from 'vue'
import type { MedicationUser } from '@/api/types/family'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import { markOpenQuestions, NONE, OTHER, signAnswers, signAnswerText, SOME } from '@/features/health/questions/answers'
import { defaultSignData, PREGNANCY, shownForSex } from '@/features/health/questions/signData'
import { readStoredSignData } from '@/features/health/questions/stored'
import type { KeptSignData, OrderTarget } from '@/store/orderTargets'
import { asText, parseJson } from '@/utils/loose'

/** Turns the open questions red, and gives the text to show when there are any. */
export function validateQuestionnaire(questions: Ref<HealthQuestion[]>) {
  questions.value = markOpenQuestions(questions.value)
  return questions.value.some(({ red }) => red) && '请填写完整健康信息'
}

export const unanswered = (questions: HealthQuestion[]) =>
  questions.map((question) => ({ ...question, input: Array.isArray(question.input) ? [] : '', ortherRep: undefined }))

/** What answers are kept by: each package has its own questions for either sex. */
export const questionsKey = ({ combo, drugUser }: Pick<OrderTarget, 'combo' | 'drugUser'>) =>
  [combo.id, drugUser.id, drugUser.sex].map(asText).join()

const isAskedOf =
  ({ sex }: MedicationUser) =>
  ({ field }: SignQuestion) =>
    sex !== '男' || field !== PREGNANCY

/** The sign data that a new archive starts from: the person's own, else the usual six. Men are not asked about pregnancy. */
export function buildSignData(person: MedicationUser): SignQuestion[] {
  const hasOwn = Array.isArray(parseJson(person.health_json))
  // Archives store the pregnancy question with `show` off, although their pages show it.
  const questions = hasOwn ? readStoredSignData(person.health_json) : shownForSex(defaultSignData(), '')
  return questions.filter(isAskedOf(person))
}

const answerTo = ({ field }: SignQuestion, questions: SignQuestion[]) =>
  questions.find((question) => question.field === field)

/** A text counts only with its choice: records may still hold the text of one that was withdrawn. */
const otherTexts = (question?: SignQuestion) =>
  question?.input.includes(OTHER) ? asText(question.ortherRep).split('；').filter(Boolean) : []

const without = (all: string[], known: string[] = []) => all.filter((one) => !known.includes(one))

/** What the texts name, however staff have separated it. */
const namedIn = (...texts: string[]) => texts.flatMap((text) => text.split(/[；;、，,\s]+/))

/**
 * Joins an answer given for an archive with the one on record: neither of two allergies may go missing. What the answer
 * had from the record `before` counts no more.
 */
function joined(answer: SignQuestion, onRecord: SignQuestion, before?: SignQuestion): SignQuestion {
  if (!onRecord.multiple) return onRecord.input.length ? onRecord : answer
  const texts = without(otherTexts(answer), otherTexts(before))
  const choices = [...onRecord.input, ...without(answer.input, before?.input), ...(texts.length ? [OTHER] : [])]
  const details = without(choices, [SOME, NONE])
  const news = otherTexts(onRecord).filter((text) => without(namedIn(text), namedIn(...texts)).length)
  return {
    ...onRecord,
    option: [...new Set([...onRecord.option, ...answer.option])],
    input: details.length || choices.includes(SOME) ? [SOME, ...new Set(details)] : onRecord.input,
    ortherRep: [...new Set([...news, ...texts])].join('；'),
  }
}

/** The sign data of a person: as it was answered for the archive, joined with what has changed on record since. */
export function signDataOf(person: MedicationUser, kept?: KeptSignData) {
  const onRecord = buildSignData(person)
  if (!kept) return onRecord
  const before = buildSignData(kept.person)
  const answers = kept.list.filter(isAskedOf(person))
  const news = onRecord.filter(function isNew(question) {
    const last = answerTo(question, before)
    return !last || signAnswerText(last) !== signAnswerText(question)
  })
  return [
    ...answers.map((answer) => {
      const changed = answerTo(answer, news)
      return changed ? joined(answer, changed, answerTo(answer, before)) : answer
    }),
    ...news.filter((question) => !answerTo(question, answers)),
  ]
}

/** The names of the questions that are answered differently now, whatever the sequence of the choices. */
export function changedAnswers(before: SignQuestion[], now: SignQuestion[]) {
  const answerIn = (question?: SignQuestion) =>
    question && [...signAnswers(question), ...otherTexts(question)].sort().join()
  return now
    .filter((question) => answerIn(question) !== answerIn(answerTo(question, before)))
    .map(({ question }) => question)
}
