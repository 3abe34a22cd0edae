import type { MedicineKind } from '@/api/types/medicine'

export type MedicineTagText = 'RX' | 'OTC' | '中药饮片' | '非药品'

export function medicineTypeTag({ is_rx, type, reg_code1 }: MedicineKind): MedicineTagText {
  if (is_rx) return 'RX'
  if (type === 'OTC') return 'OTC'
  // What is both food and medicine counts as a herbal slice once it has an approval number.
  return type === 'HERB' || (type === 'FMH' && reg_code1) ? '中药饮片' : '非药品'
}
