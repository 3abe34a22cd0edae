/*
 * Turns the loosely typed product answer of the server into one fixed shape that the rest of the
 * shop code can rely on. `readProduct` finds the record, and `readOffer` reads price, stock and
 * weight the same way for the product and for each of its combinations. Spec groups and
 * combinations are linked only by numeric value ids, so both sides pass through `numericId`.
 */
import type { Id } from '@/api/types/common'
import type { MallProductRecord } from '@/api/types/mallProduct'
import { asList, asNumber, asRecord, firstText, isRecord } from '@/utils/loose'
import type { Fen } from '@/utils/money'

/** What is on sale: the product as a whole, or one combination of its spec values. */
export interface Offer {
  code: string
  salePrice: Fen
  originalPrice: Fen
  stock: number
  /** In grams. */
  weight: number
}

export interface MallSpecGroup {
  name: string
  values: { id: number; name: string }[]
}

export interface MallSpecDetail extends Offer {
  id: Id
  valueIds: number[]
  enabled: boolean
}

export interface SpecModel {
  groups: MallSpecGroup[]
  details: MallSpecDetail[]
}

export type MallProduct = ReturnType<typeof readProduct>

const amount = (value: unknown) => Math.max(asNumber(value), 0)
/**
 * NaN marks an unreadable id, so that the `isFinite` filters can drop it instead of letting it
 * pass as a real number.
 */
const numericId = (value: unknown) => asNumber(value, NaN)

function readOffer(
  record: Partial<Record<'code' | 'sale_price' | 'original_price' | 'stock' | 'weight', unknown>>,
): Offer {
  return {
    code: firstText(record.code),
    salePrice: amount(record.sale_price),
    originalPrice: amount(record.original_price),
    stock: amount(record.stock),
    weight: amount(record.weight),
  }
}

function buildSpecModel({ specs, spec_details }: Partial<MallProductRecord>): SpecModel {
  const groups = asList(specs).map((group) => ({
    name: firstText(group?.name, '规格'),
    values: asList(group?.values)
      .map((value) => ({ id: numericId(value?.id), name: firstText(value?.name) }))
      .filter((value) => Number.isFinite(value.id)),
  }))

  const details = asList(spec_details)
    .filter(Boolean)
    .map((detail) => {
      const listed = asList(detail.value_ids)
      // `value_id` goes before `id`, which may be the row's own: `{ value_id: 12, id: 99 }` yields
      // 12.
      const ids = listed.length ? listed : asList(detail.values).map((value) => value?.value_id ?? value?.id)
      const valueIds = ids.map(numericId).filter(Number.isFinite)
      // Only an explicit `false` disables a combination; a missing flag leaves it enabled.
      return { ...readOffer(detail), id: detail.id, valueIds, enabled: detail.is_enabled !== false }
    })

  // A group without values must go: nothing could be chosen in it, and a choice is complete only
  // with one value per group.
  return { groups: groups.filter((group) => group.values.length), details }
}

const imageOf = (entry: unknown) => (isRecord(entry) ? firstText(entry.image, entry.url, entry.pic) : firstText(entry))

/** The product in an answer, which holds it as `data`, as the first of a list, or as its own body. */
export function readProduct(answer: object) {
  const body = asRecord(answer).data ?? answer
  const record: Partial<MallProductRecord> = asRecord(Array.isArray(body) ? body[0] : body)
  const detailImages = asList(record.images).map(imageOf).filter(Boolean)

  // The cover leads the banners and repeats are removed there, whereas `detailImages` keeps its
  // repeats.
  return {
    ...buildSpecModel(record),
    record,
    offer: readOffer(record),
    name: firstText(record.name, '民品'),
    introduction: firstText(record.introduction),
    description: firstText(record.description),
    categoryName: firstText(record.category_name),
    pharmacyName: firstText(record.pharmacy_name),
    supplierName: firstText(record.supplier_name),
    banners: [...new Set([firstText(record.cover), ...detailImages])].filter(Boolean),
    detailImages,
  }
}
