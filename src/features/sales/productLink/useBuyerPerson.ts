import { reactive, ref, watch } from 'vue'
import type { FamilyMember, FamilyMemberBody } from '@/api/types/family'
import { apiRequest, tryRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { useNamedPerson } from '@/features/health/family/useNamedPerson'
import { HISTORY_QUESTIONS, PAST_ILLNESS, YES_NO } from '@/features/health/questions/buyerHistory'
import { toast } from '@/platform/feedback'
import { hasCode } from '@/utils/failure'
import { asList, asRecord, asText, parseJson, type LooseRecord } from '@/utils/loose'

/** Stored answers hold these exact texts, so the typo in the first one has to stay. */
export const PAST_ILLNESSES = ['先天性心脏并能', '肿瘤', '动脉硬化', '脑血管病', '冠心病', '心脏病']

export const toggled = (list: readonly string[], item: string) =>
  list.includes(item) ? list.filter((other) => other !== item) : [...list, item]

type Health = ReturnType<typeof healthOf>

/** What the form asks of the person's health. */
function healthOf(person?: Partial<FamilyMember>) {
  const blank = Object.fromEntries(HISTORY_QUESTIONS.map(({ key }) => [key, '0']))
  const { list, ...answers }: LooseRecord = { ...blank, ...asRecord(parseJson(person?.product_link_json)) }
  return {
    diseases: person?.id ? [...asList(person.disease)] : [],
    disease_desc: person?.disease_desc ?? '',
    answers,
    illnesses: asList(list).map(asText),
  }
}

const contactOf = (person?: Partial<FamilyMember>) => ({
  phone: person?.phone ?? '',
  sex: person?.sex ?? '',
  age: asText(person?.age || ''),
})

/** The next person's texts in the place of the last one's, except where the buyer has given others. */
const changeTexts = <Texts extends object>(given: Texts, last: Texts, next: Texts): Texts => ({
  ...next,
  ...Object.fromEntries(Object.entries(given).filter(([key, text]) => text !== asRecord(last)[key])),
})

function changeHealth(given: Health, last: Health, next: Health): Health {
  const listOf = (key: 'diseases' | 'illnesses') => [
    ...new Set([...next[key], ...given[key].filter((name) => !last[key].includes(name))]),
  ]
  return {
    diseases: listOf('diseases'),
    illnesses: listOf('illnesses'),
    disease_desc: given.disease_desc === last.disease_desc ? next.disease_desc : given.disease_desc,
    answers: changeTexts(given.answers, last.answers, next.answers),
  }
}

/** The medication person of a product link, which is saved as one of the buyer's family. */
export function useBuyerPerson(quote_id: number) {
  const form = reactive({ name: '', ...contactOf() })
  const health = reactive(healthOf())
  const offered = ref<string[]>([])

  function takeRecord(person?: Partial<FamilyMember>) {
    Object.assign(form, contactOf(person))
    Object.assign(health, healthOf(person))
  }

  const stored = useResourceOnce(async () => {
    if (!quote_id) return undefined
    const person = (await apiRequest('getProductLink', { quote_id })).data ?? {}
    form.name = person.name ?? ''
    takeRecord(person)
    offered.value = [...asList(person.disease)]
    return person
  })

  const named = useNamedPerson(
    () => stored.data?.name,
    () => form.name,
  )

  /**
   * The form then holds what is on record of somebody else. What the buyer has typed by then is meant for them, and goes
   * when the buyer returns to the link's own person.
   */
  watch(
    () => named.other,
    (other, last = stored.data) => {
      if (!other) return takeRecord(stored.data)
      const { name: _, ...contact } = form
      Object.assign(form, changeTexts(contact, contactOf(last), contactOf(other)))
      Object.assign(health, changeHealth(health, healthOf(last), healthOf(other)))
      offered.value = [...new Set([...offered.value, ...health.diseases])]
    },
    { flush: 'sync' },
  )

  function addDisease(typed: string) {
    const name = typed.trim()
    if (!name) return
    offered.value = [...new Set([...offered.value, name])]
    health.diseases = [...new Set([...health.diseases, name])]
  }

  // "过往病史" and the illnesses under it never contradict each other.
  function answer(key: string, value: string) {
    health.answers[key] = value
    if (key === PAST_ILLNESS && value === YES_NO.否) health.illnesses = []
  }

  function toggleIllness(name: string) {
    health.illnesses = toggled(health.illnesses, name)
    if (health.illnesses.length) health.answers[PAST_ILLNESS] = YES_NO.是
  }

  async function send() {
    if (!(await named.settle())) return false
    const { diseases, disease_desc, answers, illnesses } = health
    const known = named.other ?? stored.data
    const body = {
      birth_date: '' as const,
      case_photos: '',
      ...known,
      // A doctor is shown the age by the birth date, which a corrected age proves wrong.
      ...(form.age !== contactOf(known).age && { birth_date: '' as const }),
      ...form,
      age: Number(form.age),
      disease: offered.value.filter((name) => diseases.includes(name)),
      disease_desc,
      product_link_json: JSON.stringify({ ...answers, list: illnesses }),
    }

    /** If that can't be asked, the buyer will see it on the order. */
    async function isLinked() {
      const answer = await tryRequest('getProductLink', { quote_id, noMessage: true })
      const { name, product_link_json } = answer ? (answer.data ?? {}) : body
      return name === form.name && product_link_json === body.product_link_json
    }

    const save = async (person: FamilyMemberBody) =>
      hasCode(await apiRequest(person.id ? 'putFamilyMember' : 'addFamilyMember', person), 200)

    if (!(await save(body))) return false
    // The order is for whom the server names for the link. That is sure to be somebody new, but not a relative on record.
    const isNamed = !named.other?.id || (await isLinked())
    if (!isNamed && !(await save({ ...body, id: undefined, id_card: undefined }))) return false
    toast('保存成功')
  }

  const check = () => (!form.sex && '请选择性别') || (!form.age && '请输入您的年龄')
  const saving = useSubmit({ source: stored, check, send })
  return { form, health, offered, stored, named, addDisease, answer, toggleIllness, saving }
}
