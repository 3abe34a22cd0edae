import { computed, reactive, ref, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import type { HealthCollectTemplate } from '@/api/types/packages'
import { apiRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { hasCode } from '@/utils/failure'
import { genderOfSex, questionnaireStatus, readTemplate, STILL_GENERATING, TEMPLATE_NOT_READY } from './template'

/** A package's questionnaire. One that the server is still generating has the status "生成中" and no questions. */
export async function fetchQuestionnaire(packageId: Id): Promise<HealthCollectTemplate> {
  try {
    return (await apiRequest('healthCollect', { id: packageId, noMessageFor: [TEMPLATE_NOT_READY] })).data ?? {}
  } catch (error) {
    if (hasCode(error, TEMPLATE_NOT_READY)) return { status: '生成中' }
    throw error
  }
}

/**
 * The questions that a package asks of a person, chosen by sex; none without a package. Another person answers anew.
 * With `answered`, the questions come as they were answered before. While there is a `problem`, show it with a way to
 * `load` again; `obstacle` tells whether the form may be sent all the same.
 */
export function useQuestionnaire(
  packageId: () => Id | undefined,
  sex: () => string | undefined,
  personId: () => Id | undefined = () => undefined,
  answered: () => HealthQuestion[] | undefined = () => undefined,
) {
  const questions = ref<HealthQuestion[]>([])
  const template = useResourceOnce(async () => {
    const id = packageId()
    return id ? fetchQuestionnaire(id) : undefined
  })
  const status = computed(() => questionnaireStatus(template.data ?? {}))

  const problem = computed(() => {
    if (template.loading) return '加载中，请稍候'
    if (template.failed) return '健康信息表加载失败'
    return status.value === '生成中' ? STILL_GENERATING : ''
  })

  let isFailureTold = false
  /** Why nothing can be sent now. Without its questions a form may go, since the doctor can ask; a failed load is told first. */
  function obstacle() {
    if (!template.loading) {
      if (!template.failed || isFailureTold) return ''
      isFailureTold = true
    }
    return problem.value
  }

  watch(packageId, () => template.load())
  watch(
    [() => template.data, sex, personId],
    ([data, chosen]) =>
      (questions.value = (data && answered()) || (chosen && readTemplate(data, genderOfSex(chosen))) || []),
    { flush: 'sync' },
  )

  return reactive({
    questions,
    status,
    problem,
    obstacle,
    loading: computed(() => template.loading),
    load: template.load,
  })
}

export type Questionnaire = ReturnType<typeof useQuestionnaire>
