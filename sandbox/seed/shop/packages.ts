import type { PackageRecord } from '@/api/types/packages'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { buyerComments, MedicineId, medicines } from './medicines'
import { pharmacies, PharmacyId } from '../pharmacy/pharmacies'
import { medicineSummary, skillGroupOf } from './quotes'

/** `pressure` needs a prescription. */
export const PackageId = { cold: 5001, pressure: 5002, soldOut: 5003 } as const

export interface Package {
  id: number
  /** Apart from the medicines' ids: favourites take either. */
  medicine_set_id: number
  pharmacy_id: number
  title: string
  desc: string
  price: number
  /** What it costs in a live room, if less. */
  live_price?: number
  stock: number
  make_recipe: boolean
  items: { medicine_id: number; num: number }[]
}

const items = (...pairs: [number, number][]) => pairs.map(([medicine_id, num]) => ({ medicine_id, num }))

export const packages = defineTable((): Package[] => [
  {
    ...{ id: PackageId.cold, medicine_set_id: 501, pharmacy_id: PharmacyId.live, make_recipe: false },
    ...{ title: '换季感冒常备套餐', desc: '退热、止咳、利咽，一次备齐', price: 59.9, live_price: 49.9, stock: 120 },
    items: items([MedicineId.cold, 2], [3, 1], [MedicineId.cough, 1]),
  },
  {
    ...{ id: PackageId.pressure, medicine_set_id: 502, pharmacy_id: PharmacyId.live, make_recipe: true },
    ...{ title: '血压管理季度套餐', desc: '三个月用量，药师定期随访', price: 268, stock: 45 },
    items: items([MedicineId.pressure, 3], [40, 1]),
  },
  {
    ...{ id: PackageId.soldOut, medicine_set_id: 503, pharmacy_id: PharmacyId.order, make_recipe: false },
    ...{ title: '骨骼关节养护套餐', desc: '补钙护关节，适合中老年人', price: 168, stock: 0 },
    items: items([MedicineId.calcium, 1], [14, 2]),
  },
])

export function packageRecord({ items: contents, live_price: _, ...fields }: Package) {
  const packed = contents.map(({ medicine_id, num }) => {
    const medicine = medicines().get(medicine_id)
    return { ...medicineSummary(medicine), num, price: medicine.list_price }
  })
  const pictures = [picture('product', fields.title), ...packed.map(({ image }) => image ?? '')]
  return {
    ...fields,
    medicines: packed,
    image: pictures.map((url, index) => ({ id: index + 1, url })),
    pharmacy_name: pharmacies().get(fields.pharmacy_id).name,
    skill_group: skillGroupOf(fields.pharmacy_id),
    comments: buyerComments(fields.id).slice(0, 1),
  } satisfies PackageRecord
}
