/*
 * Loads what a purchase sheet offers and brings packages and single medicines into one shape. The
 * query decides the kind: a package id leads to one request, while a medicine needs its detail and
 * then the quote. The sheet can then work with the same product, prescription flag and diseases,
 * and turn them into a line for the consultation.
 */
import type { Id } from '@/api/types/common'
import type { InquiryMedicine } from '@/api/types/doctor'
import type { MedicineSummary, SkillGroup } from '@/api/types/medicine'
import { apiRequest } from '@/common/request'
import { OTHER_DISEASE } from '@/features/health/consultation/prescription'
import { asList, parseJson, sameId } from '@/utils/loose'
import type { Yuan } from '@/utils/money'

const PICTURE_WIDTH = 78

export type OfferQuery = Partial<Record<'quote_set_id' | 'make_recipe' | 'mid' | 'qid' | 'pharmacy_id', string>>

/** A medicine with the terms of one quote, or a package. */
export interface OfferedProduct extends MedicineSummary {
  /** The id of the quote or the package. */
  qid: Id
  price?: Yuan
  stock?: number
  /**
   * A package carries the price, stock and minimum of its own detail, if it has them; for a
   * medicine they come from the quote.
   */
  min_buy_num?: number
  skill_group?: SkillGroup | null
}

export interface Offer {
  product: OfferedProduct
  isPackage: boolean
  needsPrescription: boolean
  /** The chips of the consultation sheet. */
  diseases: string[]
  announcement?: string
}

/**
 * Splits on any run of whitespace and drops the blanks, so " a  b" gives a and b; a medicine
 * without diseases adds nothing.
 */
const diseaseWords = (...medicines: MedicineSummary[]) =>
  medicines.flatMap(({ disease }) => disease?.split(/\s+/) ?? []).filter(Boolean)

/**
 * The Set removes words that several medicines share, and also a second OTHER_DISEASE if it is
 * already among them.
 */
const withOther = (diseases: string[]) => [...new Set([...diseases, OTHER_DISEASE])]

/**
 * The makeRecipe flag arrives as text from the page query. If it parses to null or undefined the
 * package needs a prescription; only a falsy value such as false or 0 lifts that.
 */
async function loadPackage(id: string, makeRecipe: string | undefined): Promise<Offer | undefined> {
  const { data } = await apiRequest('comboDetail', { id })
  if (!data) return undefined
  return {
    product: { ...data, qid: data.id, image: data.image?.[0]?.url },
    isPackage: true,
    needsPrescription: Boolean(parseJson(makeRecipe) ?? true),
    diseases: withOther(diseaseWords(...asList(data.medicines))),
  }
}

async function loadMedicine(mid: string, qid: string, pharmacyId: string | undefined): Promise<Offer | undefined> {
  const [medicine] = asList((await apiRequest('getMedicineDetail', { medicine_id: mid, width: PICTURE_WIDTH })).data)
  // The quote is asked for only once the medicine is found, and without either of them there is no
  // offer.
  const quote = medicine && (await apiRequest('getMedicineQuoteDetail', { id: qid })).data
  if (!medicine || !quote) return undefined

  const { price, stock, min_buy_num } = quote
  const skill_group = quote.pharmacy_id?.skill_group_id ?? null
  // The announcement comes from the pharmacy named in the page query, looked up among the
  // medicine's own quotes; without a match the offer simply has none.
  const seller = asList(medicine.quotes).find((quoted) => sameId(quoted.pharmacy_id?.id, pharmacyId))?.pharmacy_id
  // A medicine without diseases gets no chips at all, whereas a package always has at least
  // OTHER_DISEASE.
  const diseases = diseaseWords(medicine)
  return {
    product: { ...medicine, qid: quote.id, price, stock, min_buy_num, skill_group },
    isPackage: false,
    needsPrescription: Boolean(medicine.is_rx),
    diseases: diseases.length ? withOther(diseases) : [],
    announcement: seller?.setting?.[0]?.announcement,
  }
}

/**
 * A package id takes precedence over the medicine ids. A medicine needs both mid and qid,
 * otherwise the result is undefined and no request is made.
 */
export async function loadOffer({ quote_set_id, make_recipe, mid, qid, pharmacy_id }: OfferQuery) {
  if (quote_set_id) return loadPackage(quote_set_id, make_recipe)
  if (mid && qid) return loadMedicine(mid, qid, pharmacy_id)
}

/**
 * A package is sent with is_rx null rather than true or false, and is_gongyu is true just for
 * single medicines.
 */
export const inquiryLine = ({ product, isPackage }: Offer, num: number): InquiryMedicine => ({
  quote_id: Number(product.qid),
  num,
  is_rx: isPackage ? null : Boolean(product.is_rx),
  is_gongyu: !isPackage,
})
