/*
 * Connects the person form to the server for adding and editing, by customers as well as staff.
 * `usePersonRecord` holds the form and merges what others have changed, `send` submits the result,
 * and `useSubmit` is given the check, the sending and the success text. The mode picks the entry
 * that reads the record; `user_id` picks the list searched after an uncertain addition.
 */
import { apiRequest, takeStep } from '@/common/request'
import { useSubmit } from '@/composables/useSubmit'
import { emit } from '@/platform/events'
import { createLogger } from '@/utils/logger'
import { asList, asNumber } from '@/utils/loose'
import { fetchPersonsOf } from './fetchPersonsOf'
import { wasAdded } from './onRecord'
import { formOf, formProblem } from './personForm'
import { PersonMode } from './persons'
import { usePersonRecord } from './usePersonRecord'

const log = createLogger('editMember')

export function usePersonEditor({ id, mode, user_id }: Partial<Record<'id' | 'mode' | 'user_id', string>>) {
  const entry = asNumber(mode) === PersonMode.manage ? 'medicationPersonnelDetail' : 'getFamilyMember'

  async function fetch(options = {}) {
    const { data } = await apiRequest(entry, { id: id ?? '', ...options })
    if (!data) log.warn('获取详情失败: 响应数据为空')
    return data
  }

  // An `id` that is missing or 0 passes no `fetch`, which `usePersonRecord` takes as a new person
  // with an empty record.
  const { form, signData, read, ...record } = usePersonRecord({ formOf, fetch: asNumber(id) ? fetch : undefined })

  async function send() {
    // Read once and reused below, so that the search for an added person compares exactly the
    // answers that were sent.
    const person = await read()
    const body = {
      ...person,
      age: person.age && asNumber(person.age),
      ...(user_id && { user_id }),
      _method: form.id ? 'PUT' : 'POST',
    } as const
    // Of somebody who was added twice, only one record would hold the next allergy.
    await takeStep('putFamilyMember', body, async function isAdded() {
      // An update adds nobody, so finding the person on record would prove nothing about it.
      if (form.id) return false
      const noMessage = true
      const persons = user_id
        ? await fetchPersonsOf(user_id, { noMessage })
        : asList((await apiRequest('familyMemberList', { noMessage })).data)
      return wasAdded(person, persons)
    })
    emit('updatePage')
    emit('updateInfo')
  }

  const saving = useSubmit({
    source: record.stored,
    // The sign data is checked only once the form itself has no problem, so the user sees one
    // message at a time.
    check: () => formProblem(form) || (!signData.check() && '请填写完整信息'),
    send,
    doneText: '保存成功',
  })
  return { ...record, form, signData, saving }
}
