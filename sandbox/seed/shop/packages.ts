/*
 * Seeds the shop's medicine packages and expands a stored row into the full `PackageRecord`. A row
 * holds only medicine ids and counts. `packageRecord` joins in the rest at each call: descriptions
 * from `medicines`, price and stock from the quote of the package's own pharmacy, and the
 * pharmacy's name and skill group. Changes to those tables therefore show in the next record
 * without touching the package.
 */
import type { MedicinePayMethod } from '@/api/types/order'
import type { PackageRecord } from '@/api/types/packages'
import { medicineTypeTag, type MedicineTagText } from '@/utils/medicineTag'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { buyerComments, MedicineId, medicines, topCategoryOf } from './medicines'
import { pharmacies, PharmacyId } from '../pharmacy/pharmacies'
import { medicineSummary, quoteOf, skillGroupOf } from './quotes'

/** `pressure` and `sugar` need a prescription; `soldOut` and `sugar` are the second pharmacy's. */
export const PackageId = {
  cold: 5001,
  pressure: 5002,
  soldOut: 5003,
  nonDrug: 5004,
  soldOutInFirst: 5005,
  sugar: 5006,
} as const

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
  status: string
  min_discount: number
  pay_method: MedicinePayMethod
  deposit: number
  /** The medicine whose picture is the cover; without one the cover shows the title. */
  cover_medicine_id?: number
  items: { medicine_id: number; num: number }[]
  /** The representative whose product link this copy of a package is. */
  sharer_id?: number
}

/**
 * Keeps the rows short: `items([9, 2], [11, 1])` means two of medicine 9 and one of medicine 11.
 * The order counts, since the first medicine stands in for the cover and is the one reported as
 * lacking when the package is sold out.
 */
const items = (...pairs: [number, number][]) => pairs.map(([medicine_id, num]) => ({ medicine_id, num }))

/**
 * Spread into a row before any field that departs from it, because the later key wins:
 * `soldOutInFirst` sets its own `status` after the spread, and would be 'retail' again if the two
 * were swapped.
 */
const TERMS = { status: 'retail', min_discount: 80, pay_method: 'online', deposit: 0 } as const

export const packages = defineTable((): Package[] => [
  {
    id: PackageId.cold,
    medicine_set_id: 501,
    pharmacy_id: PharmacyId.live,
    make_recipe: false,
    ...TERMS,
    title: '换季感冒常备套餐',
    desc: '退热、止咳、利咽，一次备齐',
    price: 59.9,
    live_price: 49.9,
    stock: 120,
    items: items([MedicineId.cold, 2], [3, 1], [MedicineId.cough, 1]),
  },
  {
    id: PackageId.pressure,
    medicine_set_id: 502,
    pharmacy_id: PharmacyId.live,
    make_recipe: true,
    ...TERMS,
    title: '血压管理季度套餐',
    desc: '三个月用量，药师定期随访',
    price: 268,
    stock: 45,
    items: items([MedicineId.pressure, 3], [40, 1]),
  },
  {
    id: PackageId.soldOut,
    medicine_set_id: 503,
    pharmacy_id: PharmacyId.order,
    make_recipe: false,
    ...TERMS,
    title: '骨骼关节养护套餐',
    desc: '补钙护关节，适合中老年人',
    price: 168,
    stock: 0,
    items: items([MedicineId.calcium, 1], [14, 2]),
  },
  {
    id: PackageId.nonDrug,
    medicine_set_id: 504,
    pharmacy_id: PharmacyId.live,
    make_recipe: false,
    ...TERMS,
    title: '居家健康监测套餐',
    desc: '血压血糖在家测，搭配深海鱼油',
    price: 338,
    stock: 60,
    items: items([40, 1], [41, 1], [36, 1]),
  },
  {
    id: PackageId.soldOutInFirst,
    medicine_set_id: 505,
    pharmacy_id: PharmacyId.live,
    make_recipe: false,
    ...TERMS,
    title: '肠胃调理套餐',
    desc: '消食护胃，节后常备',
    price: 39.9,
    stock: 0,
    status: 'out-of-stock',
    items: items([9, 2], [11, 1]),
  },
  {
    id: PackageId.sugar,
    medicine_set_id: 506,
    pharmacy_id: PharmacyId.order,
    make_recipe: true,
    ...TERMS,
    title: '血糖管理月度套餐',
    desc: '一个月用量，附血糖试纸',
    price: 168,
    stock: 30,
    items: items([31, 2], [32, 2], [41, 1]),
  },
])

/**
 * In order of precedence: a package takes the first of these tags that any of its medicines has,
 * so a single RX medicine among OTC ones makes the whole package RX.
 */
const CLASSES: MedicineTagText[] = ['RX', 'OTC', '中药饮片', '非药品']

/**
 * Pulls out the fields that must not reach the record under their stored form: `items` becomes
 * `medicines`, `cover_medicine_id` only steers the images, and `live_price` is dropped. Whatever
 * remains in `fields` is passed on as it is, so a new field of `Package` shows up in the record
 * unless it is named here too.
 */
export function packageRecord({ items: contents, live_price: _, cover_medicine_id, ...fields }: Package) {
  const packed = contents.map(({ medicine_id, num }, at) => {
    const medicine = medicines().get(medicine_id)
    // If the package's pharmacy has no quote for the medicine, the record still lists it, at its
    // list price with stock 0 and without a quote id or pharmacy id.
    const {
      id: quote_id,
      pharmacy_id,
      price = medicine.list_price,
      stock = 0,
    } = quoteOf(medicine_id, fields.pharmacy_id) ?? {}
    // The stock condition reads as `(fields.stock || at) ? stock : 0`. In the `soldOut` package
    // the medicine at index 0 gets 0, while medicine 14 at index 1 keeps its quoted 73.
    return {
      ...medicineSummary(medicine),
      category_1: topCategoryOf(medicine),
      num,
      price,
      quote_id,
      pharmacy_id,
      // What a sold-out package lacks is its first medicine.
      stock: fields.stock || at ? stock : 0,
    }
  })
  const main = medicines().find(cover_medicine_id)
  // Without a cover medicine, the id is borrowed from the first packed medicine but the picture is
  // drawn from the package's title.
  const cover = { id: (main ?? packed[0])?.image_id, url: main?.image ?? picture('product', fields.title) }
  // Leaves out the cover medicine so that its picture does not come twice. With no cover medicine
  // nothing is filtered, and two medicines give three images.
  const others = packed.filter(({ id }) => id !== main?.id).map(({ image_id: id, image: url = '' }) => ({ id, url }))
  return {
    ...fields,
    type: CLASSES.find((tag) => packed.some((medicine) => medicineTypeTag(medicine) === tag)),
    medicines: packed,
    image: [cover, ...others],
    pharmacy_name: pharmacies().get(fields.pharmacy_id).name,
    skill_group: skillGroupOf(fields.pharmacy_id),
    comments: buyerComments(fields.id).slice(0, 1),
  } satisfies PackageRecord
}
