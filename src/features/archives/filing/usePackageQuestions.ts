import { computed, reactive, ref, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { MedicationUser } from '@/api/types/family'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { readTemplate } from '@/features/health/questions/template'
import { toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'

/** The questions that a package asks of a person, chosen by sex. */
export function usePackageQuestions(id: Id | undefined, person: () => MedicationUser) {
  const questions = ref<HealthQuestion[]>([])
  const resetting = useBusy()

  const template = useResource(async () =>
    id && !person().is_manual ? (await apiRequest('healthCollect', { id })).data : undefined,
  )

  function build() {
    const { sex } = person()
    questions.value = (sex && readTemplate(template.data, sex === '女' ? 'female' : 'male')) || []
  }

  watch(() => template.data, build, { flush: 'sync' })

  watch([() => person().sex, () => Boolean(person().is_manual)], () => {
    // Rebuild before loading, so that a failed load does not leave the questions for the other sex.
    build()
    return template.load()
  })

  /** Empty when there is no template and none is on its way. */
  const status = computed(() => {
    const { male_template, female_template, status } = template.data ?? {}
    if (male_template || female_template || status === '已生成') return '已生成'
    return status === '生成中' ? status : ''
  })

  const regenerate = () =>
    resetting.run(async () => {
      if (!id) return
      await withLoading(() => apiRequest('resethealthCollect', { id }), '重置中...')
      toastSuccess('已重新生成')
      await template.load()
    })

  // A package without a template can still be shared, so only the wait holds the buttons up.
  const source = reactive({ loading: computed(() => template.loading || resetting.active), failed: false })

  return { questions, status, source, regenerate }
}
