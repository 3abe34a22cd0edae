import { reactive, ref, toRef, watch } from 'vue'
import type { DeliveryAddress } from '@/api/types/address'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import type { ShareTableInfo, TableForm } from '@/api/types/share'
import { tryRequest } from '@/common/request'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { PERSON_RULES } from '@/features/health/family/personForm'
import { readQuestions } from '@/features/health/questions/stored'
import { useQuestionnaire } from '@/features/health/questions/useQuestionnaire'
import { FormValidator } from '@/utils/FormValidator'
import { asList, asNumber } from '@/utils/loose'
import { birthdayOfAge, digitsOf, formOf, identityOfIdCard, sameIdCard, tableProblem } from './tableForm'
import { useLivePerson } from './useLivePerson'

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

/**
 * The form of a loaded health table. With `live`, it is one that was made for the viewer of a broadcast. What staff have
 * filled in and the customer cannot change is not checked again: with `locked` that is all of it.
 */
export function useTableForm(info: ShareTableInfo, { live, locked = false }: { live: boolean; locked?: boolean }) {
  const form = reactive(formOf(info, { live }))
  const receiver = reactive(deliveryAddressOf(info.address))
  const validator = new FormValidator(form.userFix ? PERSON_RULES : { ...PERSON_RULES, name: [] })
  const livePerson = live ? useLivePerson(info, form) : undefined
  const signData = livePerson?.questions
  const { questions, questionnaire } = live ? {} : useTableQuestions(info, form)
  const needsAddress = live && !info.name

  /** The customer's own list tells whether the table is for themselves, if they have not just said so. */
  async function findRelation() {
    if (!form.id_card || needsAddress) return form.relation
    const family = await tryRequest('familyMemberList', { noMessage: true })
    return asList(family?.data).find(({ id_card }) => sameIdCard(id_card, form.id_card))?.relation ?? form.relation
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
    const id_card = digitsOf(typed)
    const identity = identityOfIdCard(id_card)
    Object.assign(form, { id_card: typed, ...identity })
    if (identity.sex) livePerson?.meetNumber(id_card)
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
    /** For the moment the name has been typed. False: the form has changed with the person, or was left undecided. */
    settleName: async () => livePerson?.settleName() ?? true,
    settleRelation: async () => livePerson?.settleRelation() ?? true,
    enterPhone,
    enterIdCard,
    enterAge,
    enterReceiver: (typed: DeliveryAddress) => Object.assign(receiver, typed),
    set: (fields: Partial<TableForm>) => Object.assign(form, fields),
    answers: (): HealthQuestion[] => signData?.value ?? questions?.value ?? [],
    problem: () =>
      !locked &&
      (tableProblem(form, receiver, { needsAddress }) ||
        validator.validateForm(form).errorMsg ||
        questionnaire?.obstacle()),
  })
}

export type HealthTable = ReturnType<typeof useTableForm>
