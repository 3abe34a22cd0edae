/*
 * Derives each pharmacy's offer for each medicine from the medicine table, and answers what a
 * medicine costs and who sells it. Prices, stock and expiry are computed from the medicine's id
 * and the seller's terms, so the seed comes out the same apart from its dates. `quotesOf` is the
 * base of the lookups: `quoteOf` narrows it to one pharmacy and `medicineSummary` takes the lowest
 * price from it.
 */
import type { MedicineQuote, MedicineSummary, QuotingPharmacy, SkillGroup } from '@/api/types/medicine'
import { sameId } from '@/utils/loose'
import { preciseCalc } from '@/utils/money'
import { defineTable } from '../../core/state'
import { medicines, type Medicine } from './medicines'
import { pharmacies, PharmacyId } from '../pharmacy/pharmacies'
import { daysAgo } from '../time'

export interface Quote extends MedicineQuote {
  id: number
  medicine_id: number
  pharmacy_id: number
  price: number
  stock: number
  min_buy_num: number
}

/** The id of a seeded quote. The first pharmacy quotes every medicine, the second all but each fifth. */
export const quoteIdOf = (medicineId: number, pharmacyId: number = PharmacyId.live) =>
  1000 + medicineId * 10 + pharmacyId

/**
 * The order matters: `quotes` cuts this list to its first entry for every fifth medicine, so the
 * first seller has to be the one that quotes everything. `markup` and `keepsDays` only feed the
 * calculation; the other fields are copied into the quote.
 */
const SELLERS = [
  {
    pharmacy_id: PharmacyId.live,
    markup: 0,
    keepsDays: 540,
    credit: 98,
    deal_rate: 99,
    leet_time: 24,
    commitment: '假一赔十',
  },
  {
    pharmacy_id: PharmacyId.order,
    markup: 1.5,
    keepsDays: 120,
    credit: 95,
    deal_rate: 96,
    leet_time: 48,
    commitment: '假一赔百',
  },
]

/**
 * Medicine 3 at the first seller has stock 60 + ((111 + 98) % 200) = 69. The result lies between
 * 60 and 259, so no seeded quote starts sold out. The negated `keepsDays` puts the expiry in the
 * future.
 */
export const quotes = defineTable(() =>
  medicines().rows.flatMap(({ id, list_price }) =>
    SELLERS.slice(0, id % 5 ? 2 : 1).map(({ markup, keepsDays, ...seller }): Quote => ({
      ...seller,
      id: quoteIdOf(id, seller.pharmacy_id),
      medicine_id: id,
      name: pharmacies().get(seller.pharmacy_id).name,
      price: preciseCalc(list_price, markup, '+'),
      stock: 60 + ((id * 37 + seller.credit) % 200),
      min_buy_num: 1,
      status: 'retail',
      limit: 0,
      source: '厂家直供',
      expire: daysAgo(-keepsDays),
      date_created: daysAgo(12),
    })),
  ),
)

export const quotesOf = (medicineId: number) => quotes().rows.filter((quote) => quote.medicine_id === medicineId)

/**
 * Undefined when that pharmacy does not sell the medicine, as with medicine 40 at the second one;
 * callers need a fallback.
 */
export const quoteOf = (medicineId: number, pharmacyId: unknown) =>
  quotesOf(medicineId).find((quote) => sameId(quote.pharmacy_id, pharmacyId))

/** A medicine as lists, packages and orders show it. */
export function medicineSummary(medicine: Medicine) {
  const { id, medicine_name, product_name, spec, image, image_id, unit, producer, disease, indication } = medicine
  const { is_rx, type, reg_code1, top_category, max_recipe } = medicine
  // Covers all pharmacies, whatever their stock. The check for an empty list below is needed
  // because `Math.min()` without arguments is Infinity.
  const prices = quotesOf(id).map((quote) => quote.price)
  return {
    id,
    medicine_name,
    product_name,
    spec,
    image,
    image_id,
    unit,
    producer,
    disease,
    indication,
    is_rx,
    type,
    reg_code1,
    top_category,
    max_recipe,
    min_price: prices.length ? Math.min(...prices) : 0,
  } satisfies MedicineSummary
}

/**
 * Null for a pharmacy without an external id; otherwise that one id fills both fields.
 */
export function skillGroupOf(pharmacyId: number): SkillGroup | null {
  const id = pharmacies().get(pharmacyId).skill_group_external_id
  return id ? { id, external_id: id } : null
}

export const quotingPharmacy = (id: number): QuotingPharmacy => ({
  id,
  name: pharmacies().get(id).name,
  skill_group_id: skillGroupOf(id),
  setting: [{ announcement: '每日 16:00 前下单当天发货，处方药须经药师审核后寄出。' }],
})
