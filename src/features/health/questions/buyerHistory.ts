import type { BuyerHistory } from '@/api/types/family'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import { asList, asRecord, asText, parseJson } from '@/utils/loose'

export const YES_NO = { 是: '1', 否: '0' }

export const PAST_ILLNESS = 'gwbs'

/** What the buyer of a product link is asked. The keys are the server's. */
export const HISTORY_QUESTIONS = [
  { key: 'cjsygbyp', label: '曾经使用过本药品：', choices: YES_NO },
  { key: 'yblfy', label: '有不良反应：', choices: YES_NO },
  { key: 'yzxxyyjzg', label: '已在线下医院就诊过：', choices: YES_NO },
  { key: 'gms', label: '过敏史：', choices: YES_NO },
  { key: PAST_ILLNESS, label: '过往病史：', choices: YES_NO },
  { key: 'jzbs', label: '家族病史：', choices: YES_NO },
  { key: 'ggnyc', label: '肝功能异常：', choices: { 异常: '1', 正常: '0' } },
]

/** The answers of a product link's buyer, as the questions of a form; none of somebody who has bought by no link. */
export function buyerHistory({ disease, disease_desc, product_link_json }: BuyerHistory): HealthQuestion[] {
  if (!product_link_json) return []
  const { list, ...answers } = asRecord(parseJson(product_link_json))
  const illness = [...asList(disease), disease_desc].filter(Boolean).join('，')
  return [
    { question: '线下已确诊疾病', type: 'input', option: [], input: illness || '未填写' },
    ...HISTORY_QUESTIONS.map(({ key, label, choices }) => ({
      question: label.slice(0, -1),
      option: Object.keys(choices),
      input: [
        ...Object.entries(choices).flatMap(([choice, value]) => (value === answers[key] ? choice : [])),
        ...(key === PAST_ILLNESS ? asList(list).map(asText) : []),
      ],
    })),
  ]
}
