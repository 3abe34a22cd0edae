import { computed, type Ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import { useCountdown } from '@/composables/useCountdown'
import { useLeave } from '@/composables/useLeave'
import { useResourceOnce } from '@/composables/useResource'
import {
  isAnswerable,
  questionnaireStatus,
  STILL_GENERATING,
  templateQuestions,
  type Gender,
} from '@/features/health/questions/template'
import { fetchQuestionnaire } from '@/features/health/questions/useQuestionnaire'
import { alert, toastError } from '@/platform/feedback'
import { ApiError } from '@/utils/failure'
import { asRecord, parseJson } from '@/utils/loose'

const WAIT_SECONDS = 31

/**
 * Loads a package's questions for one gender into `questions`, unless they are there already, with answers. The server
 * may take half a minute over them, which `waitingText` counts down.
 */
export function useTemplateQuestions(questions: Ref<HealthQuestion[]>, id: Id, gender: Gender, onNotReady: () => void) {
  const countdown = useCountdown()
  const page = useLeave()

  const template = useResourceOnce(async () => {
    if (questions.value.length) return true
    countdown.start(WAIT_SECONDS)
    const questionnaire = await fetchQuestionnaire(id).finally(countdown.stop)
    if (questionnaireStatus(questionnaire) === '生成中')
      void page.now(() => alert({ title: '稍等', content: STILL_GENERATING }).then(onNotReady))

    const stored = asRecord(parseJson(questionnaire[`${gender}_template`])).questions
    if (!Array.isArray(stored)) throw new ApiError('健康表模板无法读取')
    questions.value = templateQuestions(stored)
    return true
  })

  const waitingText = computed(() => {
    if (countdown.left === WAIT_SECONDS) return ''
    return countdown.left ? `请稍等${countdown.left}s` : '正在拼尽全力加载中..'
  })

  /** The answers as JSON text, once there is one to every question; until then the open ones turn red. */
  function collect() {
    const checked = questions.value.map((question) =>
      isAnswerable(question) ? { ...question, red: question.input.length === 0 } : question,
    )
    questions.value = checked
    if (!checked.some((question) => isAnswerable(question) && question.red)) return JSON.stringify(checked)
    toastError('请填写完整信息')
  }

  return { template, waitingText, collect }
}
