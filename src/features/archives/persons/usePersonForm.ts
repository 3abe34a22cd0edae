import { computed, reactive, ref, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { FamilyMember } from '@/api/types/family'
import type { SignQuestion } from '@/api/types/healthQuestion'
import { apiRequest, takeStep } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { fetchPersonsOf } from '@/features/health/family/fetchPersonsOf'
import { wasAdded } from '@/features/health/family/onRecord'
import { joinPerson } from '@/features/health/family/joinPerson'
import { fixedByIdCard, isVerified } from '@/features/health/family/personForm'
import { PREGNANCY, shownForSex } from '@/features/health/questions/signData'
import { useSignAnswers } from '@/features/health/questions/useSignAnswers'
import { toastSuccess } from '@/platform/feedback'
import { hasCode, ignoreApiError } from '@/utils/failure'
import { birthdayOfIdCard } from '@/utils/idCard'
import { asNumber } from '@/utils/loose'
import { personForm, personFormProblem, restoredSignData } from './personForm'
import { fetchPerson } from './persons'

/** Adds or edits one of a customer's medication persons. */
export function usePersonForm({ userId, id, type }: Partial<Record<'userId' | 'id' | 'type', string>>) {
  const adding = type === '新增'
  const form = reactive(personForm())
  const answers = useSignAnswers(restoredSignData())
  /** The identity of a verified person cannot change. */
  const verified = ref(false)
  let ownerId: Id | undefined = userId

  const signData = computed({
    get: () => shownForSex(answers.value, form.sex),
    set: (changed: SignQuestion[]) => (answers.value = changed),
  })

  watch(
    () => form.id_card,
    (idCard) => Object.assign(form, fixedByIdCard(idCard)),
  )
  watch(
    () => form.sex,
    (sex) => {
      if (sex === '女') return
      answers.value = answers.value.map((item) => (item.field === PREGNANCY ? { ...item, input: [] } : item))
    },
  )

  const stored = useResource(async (): Promise<Partial<FamilyMember> | undefined> => {
    if (adding) return {}
    const person = await fetchPerson(id)
    if (!person) return undefined
    ownerId = person.user_id ?? userId
    verified.value = isVerified(person)
    answers.value = restoredSignData(person.health_json)
    Object.assign(form, personForm(person))
    return person
  })

  const editedOf = (person: Partial<FamilyMember>) => ({
    form: personForm(person),
    questions: restoredSignData(person.health_json),
  })

  async function send() {
    const current = adding ? undefined : await fetchPerson(id, { noMessage: true }).catch(ignoreApiError)
    const typed = { form: { ...form }, questions: signData.value }
    const person = await joinPerson(editedOf(stored.data ?? {}), current && editedOf(current), typed)
    if (!person) return false
    const { form: fields, questions } = person
    const age = fields.age && asNumber(fields.age)
    const body = {
      type,
      id: adding ? undefined : id,
      ...fields,
      age,
      user_id: ownerId,
      birthday: birthdayOfIdCard(fields.id_card) || (stored.data?.birthday ?? ''),
      // The server would prefer the old birth date to a newly typed age.
      birth_date: age ? undefined : fields.birth_date,
      health_json: JSON.stringify(questions),
    }
    if (adding) {
      let isFound = false
      const answer = await takeStep('postFamilyMember', body, async function findAdded() {
        const persons = await fetchPersonsOf(userId, { noMessage: true })
        return (isFound = wasAdded({ ...form, health_json: body.health_json }, persons))
      })
      if (answer.data || isFound) toastSuccess('新增成功')
    } else if (hasCode(await apiRequest('putFamilyMember', body), 200)) {
      toastSuccess('修改成功')
    }
  }

  const saving = useSubmit({
    source: stored,
    // Without a customer, the server would add the person to the staff member's own family.
    check: () => (adding && !asNumber(userId) ? '用户ID不能为空' : personFormProblem(form, stored.data)),
    send,
    leaveAfterMs: 1000,
  })

  return { adding, form, signData, verified, stored, saving }
}
