import type { Ref } from 'vue'
import type { FamilyMember, MedicationUser } from '@/api/types/family'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import { markOpenQuestions } from '@/features/health/questions/answers'
import { defaultSignData, PREGNANCY, shownForSex } from '@/features/health/questions/signData'
import { readStoredSignData } from '@/features/health/questions/stored'
import type { OrderTarget } from '@/store/orderTargets'
import { asText, parseJson } from '@/utils/loose'

/** Turns the open questions red, and gives the text to show when there are any. */
export function validateQuestionnaire(questions: Ref<HealthQuestion[]>) {
  questions.value = markOpenQuestions(questions.value)
  return questions.value.some(({ red }) => red) && '请填写完整健康信息'
}

export const unanswered = (questions: HealthQuestion[]) =>
  questions.map((question) => ({ ...question, input: Array.isArray(question.input) ? [] : '', ortherRep: undefined }))

const keyOf = (...parts: unknown[]) => parts.map(asText).join()

/** Whose sign data it is. Something new on the person's record makes the old answers void. */
export const recordKey = ({ id, sex, health_json }: MedicationUser) => keyOf(id, sex, health_json)

/** Whether staff have chosen the same person again, with nothing new on record. What they have answered then stays. */
export const isSameRecord = (last: MedicationUser | undefined, chosen: FamilyMember) =>
  recordKey(last ?? {}) === recordKey(chosen)

type Asked = Pick<OrderTarget, 'combo' | 'drugUser' | 'questions'>

/** Whom the questions of a run's last page are asked about, and for which package. */
export const askedKey = ({ combo, drugUser }: Asked) => keyOf(combo.id, drugUser.id, drugUser.sex)

/** The answers that staff gave before a step back, if the same is asked again. */
export const keptQuestions = (target: Asked) =>
  target.questions.of === askedKey(target) ? target.questions.list : undefined

/** The sign data that a new archive starts from: the person's own, else the usual six. Men are not asked about pregnancy. */
export function buildSignData({ health_json, sex }: MedicationUser): SignQuestion[] {
  const hasOwn = Array.isArray(parseJson(health_json))
  // Archives store the pregnancy question with `show` off, although their pages show it.
  const questions = hasOwn ? readStoredSignData(health_json) : shownForSex(defaultSignData(), '')
  return questions.filter(({ field }) => sex !== '男' || field !== PREGNANCY)
}
