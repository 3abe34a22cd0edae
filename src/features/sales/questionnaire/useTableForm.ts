import { computed, reactive, ref, toRef } from 'vue'
import type { DeliveryAddress } from '@/api/types/address'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import type { ShareTableInfo, TableForm } from '@/api/types/share'
import { tryRequest } from '@/common/request'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { PERSON_RULES } from '@/features/health/family/memberForm'
import { PREGNANCY } from '@/features/health/questions/signData'
import { readQuestions } from '@/features/health/questions/stored'
import { useQuestionnaire } from '@/features/health/questions/useQuestionnaire'
import { useSignData } from '@/features/health/questions/useSignData'
import { FormValidator } from '@/utils/FormValidator'
import { asList, asNumber } from '@/utils/loose'
import { birthdayOfAge, digitsOf, follows, formOf, identityOfIdCard, tableProblem } from './tableForm'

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
  const receiver = ref(deliveryAddressOf(info.address))
  const validator = new FormValidator(PERSON_RULES)
  const signData = live ? useLiveSignData(info.info_json, () => form.sex) : undefined
  const { questions, questionnaire } = live ? {} : useTableQuestions(info, form)
  const needsAddress = live && !info.name

  async function findRelation(id_card: string) {
    const known = asList((await tryRequest('familyMemberList'))?.data).find((person) => person.id_card === id_card)
    form.relation = known?.relation ?? form.relation
  }
  if (form.id_card) void findRelation(form.id_card)

  function enter(field: 'name' | 'phone', text: string) {
    if (follows(receiver.value[field], text)) receiver.value[field] = text
    form[field] = text
  }

  function enterReceiver({ phone, ...typed }: DeliveryAddress) {
    receiver.value = { ...typed, phone: phone === receiver.value.phone ? phone : digitsOf(phone) }
  }

  function enterIdCard(typed: string) {
    form.id_card = digitsOf(typed)
    Object.assign(form, identityOfIdCard(form.id_card))
  }

  function enterAge(typed: string) {
    form.age = asNumber(typed) || ''
    form.birthday = form.age ? birthdayOfAge(form.age) : ''
  }

  return reactive({
    ...{ info, form, receiver, signData, questions, questionnaire, needsAddress, errors: validator.errors },
    enterName: (typed: string) => enter('name', typed),
    enterPhone: (typed: string) => enter('phone', digitsOf(typed)),
    ...{ enterReceiver, enterIdCard, enterAge },
    set: (fields: Partial<TableForm>) => Object.assign(form, fields),
    answers: (): HealthQuestion[] => signData?.value ?? questions?.value ?? [],
    problem: () =>
      tableProblem(form, receiver.value, { needsAddress }) ||
      validator.validateForm(form).errorMsg ||
      questionnaire?.problem,
  })
}

export type HealthTable = ReturnType<typeof useTableForm>
