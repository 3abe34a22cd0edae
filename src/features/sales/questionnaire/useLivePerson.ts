import { computed, watch } from 'vue'
import type { FamilyMember } from '@/api/types/family'
import type { SignQuestion } from '@/api/types/healthQuestion'
import type { ShareTableInfo, TableForm } from '@/api/types/share'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { Relation } from '@/features/health/family/persons'
import { useNamedPerson } from '@/features/health/family/useNamedPerson'
import { PREGNANCY } from '@/features/health/questions/signData'
import { useSignData } from '@/features/health/questions/useSignData'
import { sexFromIdCard } from '@/utils/idCard'
import { asList } from '@/utils/loose'
import { formOf, sameIdCard } from './tableForm'

/** A broadcast's table may name the pregnancy question in either way. */
const PREGNANCY_FIELDS = [PREGNANCY, 'is_pregnancy']

/**
 * The person and the sign data of a broadcast's table. It comes with the customer's own, but they may order for somebody
 * else: whoever has another ID number, or a name of their own. The form then holds what is on record of that person.
 */
export function useLivePerson(info: ShareTableInfo, form: TableForm) {
  const family = useResource(async () => asList((await apiRequest('familyMemberList', { noMessage: true })).data))
  const signData = useSignData(() => form.sex)
  signData.adopt(info.info_json)
  /** The ID number of the person on record whose answers the form holds. What was typed for others outlasts a slip in theirs. */
  let holder = info.id_card
  /** The other person with whose record the form has been filled. */
  let other: FamilyMember | undefined

  const questions = computed({
    get: () =>
      signData.questions.map((question): SignQuestion => {
        const hide = PREGNANCY_FIELDS.includes(question.field) ? form.sex !== '女' : !question.multiple && question.hide
        return { ...question, hide, show: !hide }
      }),
    set: (changed) => (signData.questions = changed),
  })

  const isOwn = (id_card?: string) => sameIdCard(id_card, info.id_card)

  function meetNumber(id_card: string) {
    if (sameIdCard(id_card, holder)) return
    other = undefined
    const known = family.data?.find((person) => sameIdCard(person.id_card, id_card))
    const recorded = isOwn(id_card) ? info : known
    if (holder || recorded) {
      signData.adopt(isOwn(id_card) ? info.info_json : known?.health_json)
      form.relation = recorded?.relation ?? Relation.family
    }
    holder = recorded?.id_card
  }

  const named = useNamedPerson(
    // Another ID number that was typed first has told already that this is somebody else.
    () =>
      !named.isOther && info.id_card && sexFromIdCard(form.id_card) && !isOwn(form.id_card) ? undefined : info.name,
    () => form.name,
  )

  function takePerson(isOther: boolean) {
    const typed = isOwn(form.id_card) || sameIdCard(form.id_card, other?.id_card) ? '' : form.id_card
    other = isOther ? family.data?.find(({ name }) => name === form.name.trim()) : undefined
    // Where the form does not ask for the number, it would stay unseen with the next name.
    const id_card = form.quote_is_rx ? other?.id_card || typed : ''
    const person = formOf(isOther ? { ...other, id_card } : info, { live: true })
    const { sex, age, birthday, birth_date, phone, relation } = person
    Object.assign(form, { id_card: person.id_card, sex, age, birthday, birth_date, phone, relation })
    signData.adopt(isOther ? other?.health_json : info.info_json)
    holder = (isOther ? other : info)?.id_card
  }

  watch(() => named.isOther, takePerson)

  async function settleName() {
    const isSame = await named.settle()
    const name = form.name.trim()
    if (!isSame || !name || !other || other.name === name) return isSame
    takePerson(true)
    return false
  }

  return { questions, meetNumber, settleName }
}
