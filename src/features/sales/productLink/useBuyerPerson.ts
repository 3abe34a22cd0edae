import { computed, reactive, ref, watch } from 'vue'
import type { FamilyMember } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { toast } from '@/platform/feedback'
import { hasCode } from '@/utils/failure'
import { asList, asRecord, asText, parseJson, type LooseRecord } from '@/utils/loose'
import { assignExisting } from '@/utils/object'

const YES_NO = { 是: '1', 否: '0' }

/** The keys are the server's. */
export const HISTORY_QUESTIONS = [
  { key: 'cjsygbyp', label: '曾经使用过本药品：', choices: YES_NO },
  { key: 'yblfy', label: '有不良反应：', choices: YES_NO },
  { key: 'yzxxyyjzg', label: '已在线下医院就诊过：', choices: YES_NO },
  { key: 'gms', label: '过敏史：', choices: YES_NO },
  { key: 'gwbs', label: '过往病史：', choices: YES_NO },
  { key: 'jzbs', label: '家族病史：', choices: YES_NO },
  { key: 'ggnyc', label: '肝功能异常：', choices: { 异常: '1', 正常: '0' } },
]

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

/** Puts the next person's data in the place of the last one's, and keeps what the buyer has answered differently. */
function changePerson(given: Health, last: Health, next: Health): Health {
  const listOf = (key: 'diseases' | 'illnesses') => [
    ...new Set([...next[key], ...given[key].filter((name) => !last[key].includes(name))]),
  ]
  const changed = Object.entries(given.answers).filter(([key, answer]) => answer !== last.answers[key])
  return {
    diseases: listOf('diseases'),
    illnesses: listOf('illnesses'),
    disease_desc: given.disease_desc === last.disease_desc ? next.disease_desc : given.disease_desc,
    answers: { ...next.answers, ...Object.fromEntries(changed) },
  }
}

/** The medication person of a product link, which is saved as one of the buyer's family. */
export function useBuyerPerson(quote_id: number) {
  const form = reactive({ name: '', phone: '', sex: '女', age: '' })
  const health = reactive(healthOf())
  const offered = ref<string[]>([])

  const stored = useResource(async () => {
    if (!quote_id) return undefined
    const person = (await apiRequest('getProductLink', { quote_id })).data ?? {}
    assignExisting(form, { ...person, age: asText(person.age || '') })
    Object.assign(health, healthOf(person))
    offered.value = [...asList(person.disease)]
    return person
  })

  /** The person on record, unless another name has been typed: that means somebody else, who is added. */
  const known = computed(() => {
    const name = stored.data?.name?.trim()
    return !name || name === form.name.trim() ? stored.data : undefined
  })

  watch(known, (person, last) => Object.assign(health, changePerson(health, healthOf(last), healthOf(person))))

  function addDisease(typed: string) {
    const name = typed.trim()
    if (!name) return
    offered.value = [...new Set([...offered.value, name])]
    health.diseases = [...new Set([...health.diseases, name])]
  }

  async function send() {
    const { diseases, disease_desc, answers, illnesses } = health
    const body = {
      birth_date: '' as const,
      case_photos: '',
      ...known.value,
      ...form,
      age: Number(form.age),
      disease: offered.value.filter((name) => diseases.includes(name)),
      disease_desc,
      product_link_json: JSON.stringify({ ...answers, list: illnesses }),
    }
    if (!hasCode(await apiRequest(body.id ? 'putFamilyMember' : 'addFamilyMember', body), 200)) return false
    toast('保存成功')
  }

  return { form, health, offered, stored, addDisease, saving: useSubmit({ source: stored, send }) }
}
