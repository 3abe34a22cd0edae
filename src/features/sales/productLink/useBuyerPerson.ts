import { reactive, ref } from 'vue'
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

/** The medication person of a product link, which is saved as one of the buyer's family. */
export function useBuyerPerson(quote_id: number) {
  const form = reactive({ name: '', phone: '', sex: '女', age: '', disease_desc: '' })
  const diseases = reactive({ offered: [] as string[], chosen: [] as string[] })
  const answers = reactive<LooseRecord>(Object.fromEntries(HISTORY_QUESTIONS.map(({ key }) => [key, '0'])))
  const illnesses = ref<string[]>([])

  const stored = useResource(async () => {
    if (!quote_id) return undefined
    const person = (await apiRequest('getProductLink', { quote_id })).data ?? {}
    assignExisting(form, { ...person, age: asText(person.age || '') })
    diseases.offered = [...asList(person.disease)]
    diseases.chosen = person.id ? [...diseases.offered] : []
    Object.assign(answers, asRecord(parseJson(person.product_link_json)))
    illnesses.value = asList(answers.list).map(asText)
    return person
  })

  function addDisease(typed: string) {
    const name = typed.trim()
    if (!name) return
    diseases.offered = [...new Set([...diseases.offered, name])]
    diseases.chosen = [...new Set([...diseases.chosen, name])]
  }

  /** Who types another name means another person, and must not replace the one on record. */
  const isOnRecord = ({ name }: Partial<FamilyMember>) => !name || name.trim() === form.name.trim()

  async function send() {
    const body = {
      birth_date: '' as const,
      case_photos: '',
      ...(stored.data && isOnRecord(stored.data) && stored.data),
      ...form,
      age: Number(form.age),
      disease: diseases.offered.filter((name) => diseases.chosen.includes(name)),
      product_link_json: JSON.stringify({ ...answers, list: illnesses.value }),
    }
    if (!hasCode(await apiRequest(body.id ? 'putFamilyMember' : 'addFamilyMember', body), 200)) return false
    toast('保存成功')
  }

  return { form, diseases, answers, illnesses, stored, addDisease, saving: useSubmit({ source: stored, send }) }
}
