import type { MedicineKind } from '@/api/types/medicine'
import type { PackageMedicine } from '@/api/types/packages'
import type { QuoteWithMedicine } from '@/api/types/workbench'
import { toPath } from '@/platform/navigation'
import { asRecord, asText, isRecord, parseJson, type LooseRecord } from '@/utils/loose'

/** A medicine of a package, or in a customised package a quote with its medicine. */
export type PackageItem = PackageMedicine | QuoteWithMedicine

const CHOSEN = '选择套餐'
const CUSTOMISED = '自定义套餐'

export function packageItemTypeTag({ type, reg_code1 }: MedicineKind) {
  if (type === 'RX') return { label: '处方药', color: '#E01813' }
  if (type === 'OTC') return { label: 'OTC', color: '#B126D4' }
  const isHerb = type === '中药饮片' || type === 'HERB' || (type === 'FMH' && reg_code1)
  return isHerb ? { label: '中药饮片', color: '#0F9BFF' } : { label: '非药品', color: '#666' }
}

/** What is shown of an item, all as text: on the item page it comes from a link. */
export function itemTexts(item: PackageItem | LooseRecord, customised: boolean) {
  const medicine = asRecord(customised ? asRecord(item).medicine : item)
  const text = (key: keyof PackageMedicine | 'category_1') => asText(medicine[key])
  return {
    name: text('medicine_name'),
    tradeName: text('product_name'),
    spec: text('spec'),
    image: text('image'),
    indication: text('indication'),
    category: text('category_1'),
    disease: text('disease'),
    num: text('num'),
    unit: text('unit'),
    producer: text('producer'),
    tag: packageItemTypeTag({ type: text('type'), reg_code1: text('reg_code1') }),
  }
}

export const openPackageItem = (item: PackageItem, customised: boolean) =>
  toPath('/pages/mine/subPackages/doctorRecordReview/detail', {
    data: { ...item, comboType: customised ? CUSTOMISED : CHOSEN },
  })

/** The item in the item page's query; nothing when that is broken. */
export function readPackageItem(data?: string) {
  const item = parseJson(data)
  if (!isRecord(item)) return undefined
  const customised = item.comboType !== CHOSEN
  return { ...itemTexts(item, customised), customised }
}
