import { computed, reactive, ref, toRef, watch } from 'vue'
import type { DeliveryAddress } from '@/api/types/address'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import type { ShareTableInfo, TableForm } from '@/api/types/share'
import { apiRequest } from '@/common/request'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { PERSON_RULES } from '@/features/health/family/personForm'
import { PREGNANCY } from '@/features/health/questions/signData'
import { readQuestions } from '@/features/health/questions/stored'
import { useQuestionnaire } from '@/features/health/questions/useQuestionnaire'
import { useSignData } from '@/features/health/questions/useSignData'
import { FormValidator } from '@/utils/FormValidator'
import { asList, asNumber, asText } from '@/utils/loose'
import { birthdayOfAge, digitsOf, formOf, identityOfIdCard, tableProblem } from './tableForm'

/** A broadcast's table may name the pregnancy question in either way. */
const PREGNANCY_FIELDS = [PREGNANCY, 'is_pregnancy']

function useLiveSignData(json: string | undefined, sex: () => string) {
  const signData = useSignData(sex)
  signData.adopt(json)
  return computed({
    get: () =>
      signData.questions.map((question): SignQuestion => {
        const hide = PREGNANCY_FIELDS.includes(question.field) ? sex() !== '女' : !question.multiple && question.hide
        return { ...question, hide, show: !hide }
      }),
    set: (changed) => (signData.questions = changed),
  })
}

/** A customer who names the person also answers the package's questions, afresh for each sex that they choose. */
function useTableQuestions(info: ShareTableInfo, form: TableForm) {
  const stored = readQuestions(info.info_json)
  if (stored.length || !form.userFix) return { questions: ref(stored) }
  const questionnaire = useQuestionnaire(
    () => asNumber(form.quote_id),
    () => form.sex,
  )
  return { questions: toRef(questionnaire, 'questions'), questionnaire }
}

/** The form of a loaded health table. With `live`, it is one that was made for the viewer of a broadcast. */
export function useTableForm(info: ShareTableInfo, { live }: { live: boolean }) {
  const form = reactive(formOf(info, { live }))
  const receiver = reactive(deliveryAddressOf(info.address))
  const validator = new FormValidator(PERSON_RULES)
  const signData = live ? useLiveSignData(info.info_json, () => form.sex) : undefined
  const { questions, questionnaire } = live ? {} : useTableQuestions(info, form)
  const needsAddress = live && !info.name

  /** The customer's own list tells whether the table is for themselves. */
  async function findRelation() {
    const number = form.id_card.toUpperCase()
    if (!number) return
    const { data } = await apiRequest('familyMemberList')
    const person = asList(data).find(({ id_card }) => asText(id_card).toUpperCase() === number)
    form.relation = person?.relation ?? form.relation
  }

  const copied = { name: '', phone: '' }

  /** The receiver follows what is typed for the medication person, until they are given a text of their own. */
  function copyToReceiver(field: 'name' | 'phone', text: string) {
    if (!receiver[field] || receiver[field] === copied[field]) receiver[field] = copied[field] = text
  }

  function enterName(typed: string) {
    form.name = typed
    copyToReceiver('name', typed)
  }

  function enterPhone(typed: string) {
    form.phone = typed
    copyToReceiver('phone', digitsOf(typed))
  }

  function enterIdCard(typed: string) {
    form.id_card = typed
    Object.assign(form, identityOfIdCard(digitsOf(typed)))
  }

  // Drop letters after the render. Before it, the field would see an unchanged value and keep what was typed.
  for (const number of [toRef(form, 'id_card'), toRef(form, 'phone'), toRef(receiver, 'phone')])
    watch(number, (typed) => (number.value = digitsOf(typed)), { flush: 'post' })

  function enterAge(typed: string) {
    form.age = /^\d+$/.test(typed) ? Number(typed) : ''
    form.birthday = form.age === '' ? '' : birthdayOfAge(form.age)
  }

  return reactive({
    info,
    form,
    receiver,
    signData,
    questions,
    questionnaire,
    needsAddress,
    errors: validator.errors,
    findRelation,
    enterName,
    enterPhone,
    enterIdCard,
    enterAge,
    enterReceiver: (typed: DeliveryAddress) => Object.assign(receiver, typed),
    set: (fields: Partial<TableForm>) => Object.assign(form, fields),
    answers: (): HealthQuestion[] => signData?.value ?? questions?.value ?? [],
    problem: () =>
      tableProblem(form, receiver, { needsAddress }) || validator.validateForm(form).errorMsg || questionnaire?.problem,
  })
}

export type HealthTable = ReturnType<typeof useTableForm>
