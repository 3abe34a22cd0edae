import type { Ref } from 'vue'
import type { MedicationUser } from '@/api/types/family'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import { markOpenQuestions, signAnswerText } from '@/features/health/questions/answers'
import { defaultSignData, PREGNANCY, shownForSex } from '@/features/health/questions/signData'
import { readStoredSignData } from '@/features/health/questions/stored'
import type { OrderTarget } from '@/store/orderTargets'
import { asText, parseJson, sameId } from '@/utils/loose'

/** Turns the open questions red, and gives the text to show when there are any. */
export function validateQuestionnaire(questions: Ref<HealthQuestion[]>) {
  questions.value = markOpenQuestions(questions.value)
  return questions.value.some(({ red }) => red) && '请填写完整健康信息'
}

export const unanswered = (questions: HealthQuestion[]) =>
  questions.map((question) => ({ ...question, input: Array.isArray(question.input) ? [] : '', ortherRep: undefined }))

/** Another person, or the same with another sex, answers anew. */
export const isSamePerson = (last: MedicationUser, person: MedicationUser) =>
  sameId(last.id, person.id) && asText(last.sex) === asText(person.sex)

/** The answers that staff gave before a step back, if the same package asks the same person again. */
export const keptQuestions = ({ questions, combo, drugUser }: Pick<OrderTarget, 'questions' | 'combo' | 'drugUser'>) =>
  isSamePerson(questions.person, drugUser) && asText(questions.packageId) === asText(combo.id)
    ? questions.list
    : undefined

/** The sign data that a new archive starts from: the person's own, else the usual six. Men are not asked about pregnancy. */
export function buildSignData({ health_json, sex }: MedicationUser): SignQuestion[] {
  const hasOwn = Array.isArray(parseJson(health_json))
  // Archives store the pregnancy question with `show` off, although their pages show it.
  const questions = hasOwn ? readStoredSignData(health_json) : shownForSex(defaultSignData(), '')
  return questions.filter(({ field }) => sex !== '男' || field !== PREGNANCY)
}

const answerIn = (questions: SignQuestion[], field: string) =>
  questions.filter((question) => question.field === field).map(signAnswerText)[0]

/** The sign data of a person. The `last` one keeps their answers, but for those that have changed on record since. */
export function signDataOf(person: MedicationUser, last: MedicationUser, answers: SignQuestion[]) {
  const onRecord = buildSignData(person)
  if (!isSamePerson(last, person)) return onRecord
  const before = buildSignData(last)
  const changed = onRecord.filter((question) => signAnswerText(question) !== answerIn(before, question.field))
  return answers.map((answer) => changed.find(({ field }) => field === answer.field) ?? answer)
}
