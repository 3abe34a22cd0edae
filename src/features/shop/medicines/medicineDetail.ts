import type { MedicineDetailRecord } from '@/api/types/medicine'

type Medicine = Partial<MedicineDetailRecord>

export const DEFAULT_SHARE_TITLE = '岑霁信息'
const UNKNOWN = '尚不明确'

export function medicineTitle({ standard_name, brand_name, spec }: Medicine) {
  return [standard_name, brand_name ? `（${brand_name}）` : ' ', spec].join('').trim()
}

export const medicineShareTitle = ({ standard_name, brand_name, spec }: Medicine) =>
  [standard_name, brand_name, spec].join('') || DEFAULT_SHARE_TITLE

/** Empty for products that may not legally claim to treat a disease. */
export function diseasesOf({ type, disease }: Medicine) {
  if (type === 'OTC' || type === 'RX') return (disease ?? '').split(' ').filter(Boolean)
}

export function warningOf({ top_category, is_rx, type, category }: Medicine) {
  if (top_category === 'not_medicine') return { tone: 'blue', text: '' }
  if (is_rx) return { tone: 'red', text: '处方药须凭处方在药师指导下购买和使用' }
  if (type === 'OTC') return { tone: 'green', text: '请仔细阅读说明书并按说明使用或在药师指导下购买和使用' }
  if (type === 'HSF') return { tone: 'green', text: '保健食品是食品,不是药物不能代替药物治疗疾病' }
  return { tone: 'green', text: category ?? '' }
}

export function manualRows(medicine: Medicine) {
  // A row without a value shows its `standIn`, or is left out if it has none.
  const rows: [label: string, value: string | undefined, standIn?: string][] = [
    ['产品名称', medicine.standard_name, ''],
    ['包装规格', medicine.spec, ''],
    ['有效期', '24个月'],
    ['执行标准', medicine.standard_applied],
    ['批准文号', medicine.reg_code1],
    ['生产厂家', medicine.producer],
    ['商品编码', medicine.standard_code, '-'],
    ['主要成份', medicine.ingredients],
    ['性状', medicine.trait],
    ['功能主治', medicine.indication],
    ['用法用量', medicine.dosage, UNKNOWN],
    ['不良反应', medicine.side_effect, UNKNOWN],
    ['禁忌', medicine.taboo, UNKNOWN],
    ['注意事项', medicine.warnings],
    ['药物相互作用', medicine.interreaction],
    ['贮藏', '密封，置阴凉处'],
  ]
  return rows
    .map(([label, value, standIn]) => ({ label, value: value || standIn }))
    .filter((row) => row.value !== undefined)
}

/** The manual of a prescription medicine is for doctors and for those who hold a prescription. */
export const isManualFolded = ({ is_rx, recipe_id }: Medicine, isDoctor?: boolean) =>
  Boolean(is_rx && !recipe_id && !isDoctor)
