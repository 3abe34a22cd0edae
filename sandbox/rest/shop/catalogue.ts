/*
 * Serves the catalogue of medicines, their quotes and the packages, along with the user's
 * favourites. Lists are filtered and sorted before they are paged. Detail requests may add to the
 * browsing history and tell whether the item is a favourite. In both collections a package is
 * known by its medicine_set_id, not by its own id.
 */
import type { SortParams } from '@/api/types/medicine'
import { asNumber, asRecord, asText, sameId } from '@/utils/loose'
import { notFound, paged, refuse, Reply } from '../../core/answers'
import { on } from '../../core/rest'
import { browseHistory, favourites, isFavourite, mark, unmark } from '../../seed/account/collections'
import { mallProducts } from '../../seed/shop/mallProducts'
import { categories, medicines, subCategories, type Medicine } from '../../seed/shop/medicines'
import { packageRecord, packages } from '../../seed/shop/packages'
import { medicineSummary, quotes, quotesOf, quotingPharmacy } from '../../seed/shop/quotes'

export function sorted<Row extends object>(rows: Row[], { sort_by, order_by }: SortParams) {
  if (!sort_by) return rows
  // Negating the value turns the order round: 5 and 8 rank as -5 and -8 under 'desc', so 8 comes
  // first. Other values of order_by sort upwards.
  const rank = (row: Row) => asNumber(asRecord(row)[sort_by]) * (order_by === 'desc' ? -1 : 1)
  // The copy protects the caller's array, since sort works in place. Without sort_by the same
  // array is returned.
  return [...rows].sort((a, b) => rank(a) - rank(b))
}

export function searchMedicines(search = '') {
  // Spaces within the typed word are dropped, so 'ab c' looks for 'abc'. Case counts, and one text
  // that contains the word is enough.
  const word = search.replace(/\s/g, '')
  const texts = (row: Medicine) => [row.medicine_name, row.brand_name, row.disease, row.reg_code1, row.standard_code]
  return medicines().rows.filter((row) => texts(row).some((text) => text?.includes(word)))
}

on('getCategorysFirst', () => categories)

on('getCategorysSecond', ({ all }) => subCategories.filter((row) => sameId(row.parent_id, all('filter[parent_id]')[0])))

on('getMedicineC3', ({ params }) => {
  const { sub_category_id, search, sort_by, order_by } = params
  const rows = searchMedicines(search)
    .filter((row) => !sub_category_id || sameId(row.sub_category_id, sub_category_id))
    .map(medicineSummary)
  // Whatever field the request names, the rows are ranked by min_price. Without sort_by they keep
  // their order.
  return paged(sorted(rows, { sort_by: sort_by && 'min_price', order_by }), params)
})

on('getMedicineDetail', ({ params, viewer }) => {
  const medicine = medicines().find(params.medicine_id)
  // The answer is a list in both cases: empty for an unknown medicine, otherwise with one entry.
  if (!medicine) return []
  if (viewer) mark(browseHistory(), viewer, medicine.id)
  const sellers = quotesOf(medicine.id).map(({ id, pharmacy_id }) => ({
    id,
    pharmacy_id: quotingPharmacy(pharmacy_id),
  }))
  return [{ ...medicine, ...medicineSummary(medicine), is_fav: isFavourite(viewer, medicine.id), quotes: sellers }]
})

on('getMedicineQuote', ({ params }) => {
  const rows = sorted(quotesOf(asNumber(params.medicine_id)), params)
  return new Reply({ data: rows, total: rows.length })
})

on('getMedicineQuoteDetail', ({ params }) => {
  // Packages are tried first, so an id that exists in both tables gives the package.
  const quote = packages().find(params.id) ?? quotes().get(params.id)
  return { ...quote, pharmacy_id: quotingPharmacy(quote.pharmacy_id) }
})

on('getSetMealList', ({ params }) => paged(packages().rows.map(packageRecord), params))

on('comboDetail', ({ params, user }) => {
  const found = packages().get(params.id)
  // A visit is recorded only if the request carries a medicine_set_id, but the id that is stored
  // comes from the package found.
  if (asText(params.medicine_set_id)) mark(browseHistory(), user, found.medicine_set_id)
  return { ...packageRecord(found), is_fav: isFavourite(user, found.medicine_set_id) }
})

on('getQuoteOnLive', ({ params }) => packages().get(params.quote_id).live_price ?? 0)

on('medicineComment', ({ params }) => (params.report_reason ? null : refuse('请选择投诉内容')))

on('getMallUserProductDetail', ({ params }) => mallProducts().get(params.id))

on('addCollection', ({ params, user }) => {
  const id = asNumber(params.id)
  // The id may be that of a medicine or the medicine_set_id of a package; others are refused
  // before a favourite is stored.
  if (!medicines().find(id) && !packages().rows.some((row) => row.medicine_set_id === id)) notFound()
  mark(favourites(), user, id)
})

on('delCollection', ({ all, user }) => all('ids').forEach((id) => unmark(favourites(), user, id)))
