/*
 * Builds the health questions put to a customer: a general list, plus one question that depends on
 * gender.
 */
import type { HealthQuestion } from '@/api/types/healthQuestion'
import type { Gender } from '@/features/health/questions/template'

/** What a pharmacy asks of every customer. The first question has no default answer. */
export const generalQuestions = (complaints = ['头晕', '失眠', '乏力']): HealthQuestion[] => [
  { question: '目前有哪些疾病或不适', type: 'check', option: [...complaints, '无'], input: '' },
  { question: '是否正在服用其他药物', type: 'radio', option: ['是', '否'], input: '否' },
  { question: '其他需要告知医生的情况', type: 'input', option: [], input: '无' },
]

const OWN_QUESTION: Record<Gender, HealthQuestion> = {
  male: { question: '是否经常饮酒', type: 'radio', option: ['从不', '偶尔', '经常'], input: '从不' },
  female: { question: '是否处于孕期或哺乳期', type: 'radio', option: ['孕期', '哺乳期', '都不是'], input: '都不是' },
}

export function questionsFor(gender: Gender, complaints: string[]) {
  // An empty list is turned into `undefined` so that the default complaints apply; otherwise the
  // first question would offer only '无'.
  const questions = generalQuestions(complaints.length ? complaints : undefined)
  // Goes in before the last question, so the free-text one stays at the end. The list is new at
  // each call, so the splice changes no other.
  questions.splice(-1, 0, OWN_QUESTION[gender])
  return questions
}
