/*
 * Runs the form that adds or edits a medication person, from loading the record to saving it.
 * `usePersonRecord` holds the fields, the health answers and the stored record, and `useSubmit`
 * checks the form before calling `send`. The stored record matters to the end: it excuses an
 * unchanged ID number from the check and supplies values that the form lacks.
 */
import { watch } from 'vue'
import { apiRequest, takeStep } from '@/common/request'
import { useSubmit } from '@/composables/useSubmit'
import { fetchPersonsOf } from '@/features/health/family/fetchPersonsOf'
import { wasAdded } from '@/features/health/family/onRecord'
import { usePersonRecord } from '@/features/health/family/usePersonRecord'
import { PREGNANCY } from '@/features/health/questions/signData'
import { toastSuccess } from '@/platform/feedback'
import { hasCode } from '@/utils/failure'
import { birthdayOfIdCard } from '@/utils/idCard'
import { asNumber } from '@/utils/loose'
import { personForm, personFormProblem, restoredSignData } from './personForm'
import { fetchPerson } from './persons'

/** Adds or edits one of a customer's medication persons. */
export function usePersonForm({ userId, id, type }: Partial<Record<'userId' | 'id' | 'type', string>>) {
  const adding = type === '新增'
  const { form, signData, stored, verified, read } = usePersonRecord({
    fetch: adding ? undefined : (options) => fetchPerson(id, options),
    formOf: personForm,
    readAnswers: restoredSignData,
  })

  watch(
    () => form.sex,
    (sex) => {
      // Any sex but 女 empties the pregnancy answer, and switching back does not restore it.
      if (sex === '女') return
      signData.questions = signData.questions.map((item) => (item.field === PREGNANCY ? { ...item, input: [] } : item))
    },
  )

  async function send() {
    const person = await read()
    // An empty age stays an empty string instead of becoming a number. So "35" is sent as 35
    // without a birth date, while an empty age lets `birth_date` go along.
    const age = person.age && asNumber(person.age)
    const body = {
      type,
      id: adding ? undefined : id,
      ...person,
      age,
      user_id: stored.data?.user_id ?? userId,
      birthday: birthdayOfIdCard(person.id_card) || (stored.data?.birthday ?? ''),
      // The server would prefer the old birth date to a newly typed age.
      birth_date: age ? undefined : person.birth_date,
    }
    if (adding) {
      // Kept outside the callback because `takeStep` may return no data although the person is on
      // the customer's list. Either sign counts as success.
      let isFound = false
      const answer = await takeStep('postFamilyMember', body, async function findAdded() {
        return (isFound = wasAdded(person, await fetchPersonsOf(userId, { noMessage: true })))
      })
      if (answer.data || isFound) toastSuccess('新增成功')
    } else if (hasCode(await apiRequest('putFamilyMember', body), 200)) {
      toastSuccess('修改成功')
    }
  }

  // `stored` is passed to the check so that an ID number is compared with the one on record. Only
  // adding requires a `userId`.
  const saving = useSubmit({
    source: stored,
    // Without a customer, the server would add the person to the staff member's own family.
    check: () => (adding && !asNumber(userId) ? '用户ID不能为空' : personFormProblem(form, stored.data)),
    send,
    leaveAfterMs: 1000,
  })

  return { adding, form, signData, verified, stored, saving }
}
