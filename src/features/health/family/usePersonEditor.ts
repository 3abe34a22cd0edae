import { reactive, ref, watch } from 'vue'
import type { FamilyMember } from '@/api/types/family'
import { apiRequest, takeStep, tryRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { readSignData } from '@/features/health/questions/stored'
import { useSignData } from '@/features/health/questions/useSignData'
import { emit } from '@/platform/events'
import { createLogger } from '@/utils/logger'
import { asList, asNumber } from '@/utils/loose'
import { fetchPersonsOf } from './fetchPersonsOf'
import { joinPerson } from './joinPerson'
import { wasAdded } from './onRecord'
import { fixedByIdCard, formOf, formProblem, isVerified } from './personForm'
import { PersonMode } from './persons'

const log = createLogger('editMember')

export function usePersonEditor({ id = '', mode, user_id }: { id?: string; mode?: string; user_id?: string }) {
  const form = reactive(formOf())
  const locked = ref(false)
  const signData = useSignData(() => form.sex)

  watch([() => form.id_card, () => form.sex], () => Object.assign(form, fixedByIdCard(form.id_card)))

  const entry = asNumber(mode) === PersonMode.manage ? 'medicationPersonnelDetail' : 'getFamilyMember'

  async function load() {
    const { data } = await apiRequest(entry, { id })
    if (!data) return void log.warn('获取详情失败: 响应数据为空')
    locked.value = isVerified(data)
    signData.adopt(data.health_json)
    Object.assign(form, formOf(data))
    return data
  }

  const editedOf = (person: Partial<FamilyMember>) => ({
    form: formOf(person),
    questions: readSignData(person.health_json),
  })

  const check = () => formProblem(form) || (!signData.check() && '请填写完整信息')

  async function send() {
    const current = stored.data && (await tryRequest(entry, { id, noMessage: true }))?.data
    const typed = { form: { ...form }, questions: signData.questions }
    const person = await joinPerson(editedOf(stored.data ?? {}), current && editedOf(current), typed)
    if (!person) return false
    const { form: fields, questions } = person
    const health_json = JSON.stringify(questions)
    const body = {
      ...fields,
      age: fields.age && asNumber(fields.age),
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
      return wasAdded({ ...fields, health_json }, persons)
    })
    emit('updatePage')
    emit('updateInfo')
  }

  const stored = useResource(load, { immediate: id !== '' && id !== '0' })
  const saving = useSubmit({ source: stored, check, send, doneText: '保存成功' })
  return { form, locked, signData, stored, saving }
}
