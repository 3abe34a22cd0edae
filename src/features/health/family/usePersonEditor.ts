import { reactive, ref, watch } from 'vue'
import { apiRequest, takeStep } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { useSignData } from '@/features/health/questions/useSignData'
import { emit } from '@/platform/events'
import { createLogger } from '@/utils/logger'
import { asList, asNumber } from '@/utils/loose'
import { fetchPersonsOf } from './fetchPersonsOf'
import { wasAdded } from './onRecord'
import { fixedByIdCard, formOf, formProblem, isVerified } from './personForm'
import { PersonMode } from './persons'

const log = createLogger('editMember')

export function usePersonEditor({ id = '', mode, user_id }: { id?: string; mode?: string; user_id?: string }) {
  const form = reactive(formOf())
  const locked = ref(false)
  const signData = useSignData(() => form.sex)

  watch([() => form.id_card, () => form.sex], () => Object.assign(form, fixedByIdCard(form.id_card)))

  async function load() {
    const entry = asNumber(mode) === PersonMode.manage ? 'medicationPersonnelDetail' : 'getFamilyMember'
    const { data } = await apiRequest(entry, { id })
    if (!data) return log.warn('获取详情失败: 响应数据为空')
    locked.value = isVerified(data)
    signData.adopt(data.health_json)
    Object.assign(form, formOf(data))
  }

  const check = () => formProblem(form) || (!signData.check() && '请填写完整信息')

  async function send() {
    const health_json = signData.toJson()
    const body = {
      ...form,
      age: form.age && asNumber(form.age),
      health_json,
      ...(user_id && { user_id }),
      _method: form.id ? 'PUT' : 'POST',
    } as const
    // Of somebody who was added twice, only one record would hold the next allergy.
    await takeStep('putFamilyMember', body, async function isAdded() {
      if (form.id) return false
      const noMessage = true
      const persons = user_id
        ? await fetchPersonsOf(user_id, { noMessage })
        : asList((await apiRequest('familyMemberList', { noMessage })).data)
      return wasAdded({ ...form, health_json }, persons)
    })
    emit('updatePage')
    emit('updateInfo')
  }

  const stored = useResourceOnce(load, { immediate: id !== '' && id !== '0' })
  const saving = useSubmit({ source: stored, check, send, doneText: '保存成功' })
  return { form, locked, signData, stored, saving }
}
