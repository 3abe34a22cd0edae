import type { Ref } from 'vue'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import { markOpenQuestions } from '@/features/health/questions/answers'

/** Turns the open questions red, and gives the text to show when there are any. */
export function validateQuestionnaire(questions: Ref<HealthQuestion[]>) {
  questions.value = markOpenQuestions(questions.value)
  return questions.value.some(({ red }) => red) && '请填写完整健康信息'
}
