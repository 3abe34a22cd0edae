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
import { toast } from '@/platform/feedback'
import { sexFromIdCard } from '@/utils/idCard'
import { asList, asText } from '@/utils/loose'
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
  /** Another ID number tells that this is somebody else. */
  const hasOtherNumber = () => Boolean(info.id_card && sexFromIdCard(form.id_card) && !isOwn(form.id_card))

  function meetNumber(id_card: string) {
    if (sameIdCard(id_card, holder)) return
    const known = family.data?.find((person) => sameIdCard(person.id_card, id_card))
    const recorded = isOwn(id_card) ? info : known
    // Whoever was found by name without a number on record has just been given it.
    if (!recorded && other && !other.id_card) return
    other = undefined
    if (holder || recorded) {
      signData.adopt(isOwn(id_card) ? info.info_json : known?.health_json)
      form.relation = recorded?.relation ?? Relation.family
    }
    holder = recorded?.id_card
  }

  const named = useNamedPerson(
    () => (!named.isOther && hasOtherNumber() ? undefined : info.name),
    () => form.name,
  )

  function takePerson(isOther: boolean) {
    const typed = isOwn(form.id_card) || sameIdCard(form.id_card, other?.id_card) ? '' : form.id_card
    const namesakes = asList(family.data).filter(({ name }) => isOther && name === form.name.trim())
    other = namesakes.find((person) => !(person.id_card && typed)) ?? namesakes[0]
    // Where the form does not ask for the number, it would stay unseen with the next name.
    const id_card = form.quote_is_rx ? other?.id_card || typed : ''
    const person = formOf(isOther ? { ...other, id_card } : info, { live: true })
    const { sex, age, birthday, birth_date, phone, relation } = person
    Object.assign(form, { id_card: person.id_card, sex, age, birthday, birth_date, phone, relation })
    signData.adopt(isOther ? other?.health_json : info.info_json)
    holder = (isOther ? other : info)?.id_card
  }

  watch(() => named.isOther, takePerson)

  /** A relative's allergies come from the family, which may have failed to load, or come after the ID number was typed. */
  async function knowsFamily() {
    if (form.name.trim() === asText(info.name) && form.id_card === asText(info.id_card)) return true
    if (!family.data) await family.load()
    if (!family.data) {
      toast('加载失败，请重试')
      return false
    }
    const last = holder
    if (sexFromIdCard(form.id_card)) meetNumber(form.id_card)
    return holder === last
  }

  /** Whether the form does not hold the record of the relative whose name it shows now, say after a slip in that name. */
  function lacksRecord(name: string) {
    if (other) return other.name !== name
    const isOwnTable = info.name && !named.isOther && !hasOtherNumber()
    if (holder || isOwnTable) return false
    return asList(family.data).some((person) => person.name === name && !(person.id_card && form.id_card))
  }

  async function settleName() {
    if (!(await knowsFamily())) return false
    const isSame = await named.settle()
    const name = form.name.trim()
    if (!isSame || !name || !lacksRecord(name)) return isSame
    const { phone } = form
    const isTyped = !other
    takePerson(true)
    if (isTyped) form.phone ||= phone
    return false
  }

  return { questions, meetNumber, settleName }
}
