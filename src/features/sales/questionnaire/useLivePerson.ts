import { computed, watch } from 'vue'
import type { SignQuestion } from '@/api/types/healthQuestion'
import type { ShareTableInfo, TableForm } from '@/api/types/share'
import { Relation } from '@/features/health/family/persons'
import { NEW_PERSON, useNamedPerson, type OtherPerson } from '@/features/health/family/useNamedPerson'
import { PREGNANCY } from '@/features/health/questions/signData'
import { useSignData } from '@/features/health/questions/useSignData'
import { sexFromIdCard } from '@/utils/idCard'
import { formOf, sameIdCard } from './tableForm'

/** A broadcast's table may name the pregnancy question in either way. */
const PREGNANCY_FIELDS = [PREGNANCY, 'is_pregnancy']

type OnRecord = ShareTableInfo & Pick<OtherPerson, 'health_json'>

/**
 * The person and the sign data of a broadcast's table. It comes with the customer's own, but they may order for somebody
 * else: a person on record who has the ID number that was typed, or whoever they say has another name. The form then holds
 * what is on record of that person.
 */
export function useLivePerson(info: ShareTableInfo, form: TableForm) {
  const own: OnRecord = { ...info, health_json: info.info_json }
  const signData = useSignData(() => form.sex)
  signData.adopt(own.health_json)
  /** The person whose answers the form holds. */
  let holder = own

  const questions = computed({
    get: () =>
      signData.questions.map((question): SignQuestion => {
        const hide = PREGNANCY_FIELDS.includes(question.field) ? form.sex !== '女' : !question.multiple && question.hide
        return { ...question, hide, show: !hide }
      }),
    set: (changed) => (signData.questions = changed),
  })

  const named = useNamedPerson(
    // The ID number of another person on record has told already that this is somebody else.
    () => (named.other || holder === own ? info.name : undefined),
    () => form.name,
  )

  /** Their answers replace those in the form, unless the form stands for them already. */
  function hold(person: OnRecord) {
    if (person === holder) return
    holder = person
    signData.adopt(person.health_json)
    form.relation = person.relation ?? Relation.family
  }

  function meetNumber(id_card: string) {
    const hasNumber = (person: OnRecord) => sameIdCard(person.id_card, id_card)
    const known = hasNumber(own) ? own : named.family.data?.find(hasNumber)
    // A number that nobody on record has puts right that of the person who is named.
    hold(known ?? (holder === (named.other ?? own) ? holder : NEW_PERSON))
  }

  function takePerson(person: OnRecord) {
    const typed = sameIdCard(form.id_card, holder.id_card) ? '' : form.id_card
    // Where the form does not ask for the number, it would stay unseen with the next name.
    const number = person === own ? own.id_card : form.quote_is_rx ? person.id_card || typed : ''
    const { id_card, sex, age, birthday, birth_date, phone } = formOf({ ...person, id_card: number }, { live: true })
    Object.assign(form, { id_card, sex, age, birthday, birth_date, phone })
    hold(person)
  }

  watch(
    () => named.other,
    (other) => takePerson(other ?? own),
    { flush: 'sync' },
  )

  async function settleName() {
    const last = holder
    if (sexFromIdCard(form.id_card) && !sameIdCard(form.id_card, own.id_card)) {
      // The family may have come after the number was typed.
      if (!(await named.knowsFamily())) return false
      meetNumber(form.id_card)
    }
    return (await named.settle()) && holder === last
  }

  return { questions, meetNumber, settleName }
}
