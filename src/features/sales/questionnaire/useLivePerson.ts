import { computed, watch } from 'vue'
import type { SignQuestion } from '@/api/types/healthQuestion'
import type { ShareTableInfo, TableForm } from '@/api/types/share'
import { Relation } from '@/features/health/family/persons'
import { useNamedPerson, type OtherPerson } from '@/features/health/family/useNamedPerson'
import { PREGNANCY } from '@/features/health/questions/signData'
import { useSignData } from '@/features/health/questions/useSignData'
import { chooseAction } from '@/platform/feedback'
import { sexFromIdCard } from '@/utils/idCard'
import { formOf, sameIdCard } from './tableForm'

/** A broadcast's table may name the pregnancy question in either way. */
const PREGNANCY_FIELDS = [PREGNANCY, 'is_pregnancy']

const SELF = '是我本人'
const SOMEBODY_ELSE = '不是，为家人购买'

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

  const questions = computed({
    get: () =>
      signData.questions.map((question): SignQuestion => {
        const hide = PREGNANCY_FIELDS.includes(question.field) ? form.sex !== '女' : !question.multiple && question.hide
        return { ...question, hide, show: !hide }
      }),
    set: (changed) => (signData.questions = changed),
  })

  const named = useNamedPerson(
    () => info.name,
    () => form.name,
  )

  /** The number of somebody on record tells who it is. Any other puts right that of the person whom the form shows. */
  function meetNumber(id_card: string) {
    const hasNumber = (person: OnRecord) => sameIdCard(person.id_card, id_card)
    const relative = hasNumber(own) ? undefined : named.family.data?.find(hasNumber)
    if (hasNumber(named.other ?? own) || !(hasNumber(own) || relative)) return
    void named.take(relative)
    form.name = (relative ?? own).name ?? ''
  }

  function takePerson(person: OnRecord, last: OnRecord) {
    const typed = sameIdCard(form.id_card, last.id_card) ? '' : form.id_card
    // Where the form does not ask for the number, it would stay unseen with the next name.
    const number = person === own ? own.id_card : form.quote_is_rx ? person.id_card || typed : ''
    const { id_card, sex, age, birthday, birth_date, phone } = formOf({ ...person, id_card: number }, { live: true })
    const relation = person.relation ?? Relation.family
    Object.assign(form, { id_card, sex, age, birthday, birth_date, phone, relation })
    // A record without answers leaves those that were given before its person was named.
    if (person !== own && !person.health_json && !last.name) return
    form.replenish = person.replenish ?? ''
    signData.adopt(person.health_json)
  }

  watch(
    () => named.other,
    (other, last) => takePerson(other ?? own, last ?? own),
    { flush: 'sync' },
  )

  async function settleName() {
    const last = named.other
    if (sexFromIdCard(form.id_card) && !sameIdCard(form.id_card, own.id_card)) {
      // The family may have come after the number was typed.
      if (!(await named.knowsFamily())) return false
      meetNumber(form.id_card)
    }
    return (await named.settle()) && named.other === last
  }

  /** Who has no record of their own yet may order for anybody. Resolves with false if they do not say for whom. */
  async function settleRelation() {
    if (info.name || named.other) return true
    const answer = await chooseAction([SELF, SOMEBODY_ELSE], { title: `用药人“${form.name}”是您本人吗？` })
    if (answer) form.relation = answer === SELF ? Relation.self : Relation.family
    return Boolean(answer)
  }

  return { questions, meetNumber, settleName, settleRelation }
}
