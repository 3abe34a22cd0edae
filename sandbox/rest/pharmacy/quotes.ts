/*
 * Lists medicines together with what a pharmacy asks for them, and lets its staff add or change
 * such quotes. Reads go from a medicine to its quote through `quoteOf`, and most answers are
 * filled out by `quoteRecord`. Writes pass through `offerOf`, which checks the staff right and the
 * price before anything is stored.
 */
import type { QuoteRequest } from '@/api/types/medicine'
import { medicineTypeTag } from '@/utils/medicineTag'
import { asNumber, isTrue, sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { notFound, paged, refuse } from '../../core/answers'
import { on, type RestRequest } from '../../core/rest'
import { matches } from '../../core/search'
import { medicineOrders } from '../../seed/orders/medicineOrders'
import { orderMedicine } from '../../seed/orders/orderPricing'
import { pharmacies } from '../../seed/pharmacy/pharmacies'
import { medicines } from '../../seed/shop/medicines'
import { medicineSummary, quoteOf, quotes, type Quote } from '../../seed/shop/quotes'
import { now } from '../../seed/time'
import { searchMedicines, sorted } from '../shop/catalogue'

/**
 * Maps the search field named in a request to the field of a medicine; two of the names differ. A
 * name that is not listed falls back to the general search.
 */
const SEARCH_FIELDS = {
  medicine_name: 'medicine_name',
  reg_code: 'reg_code1',
  product_name: 'product_name',
  bar_code: 'standard_code',
} as const

/**
 * `sales` is counted afresh on each call. It is the number of orders that contain the quote, not
 * of units: an order with two lines of it counts once.
 */
function quoteRecord(quote: Quote) {
  const medicine = orderMedicine(quote.medicine_id)
  const sales = medicineOrders().rows.filter(({ items }) => items?.some((line) => line.id === quote.id)).length
  return { ...quote, medicine, sales, is_rx: medicine.is_rx, type: medicine.type }
}

/**
 * A quote of another pharmacy is answered as not found. This ties the quote to the `pharmacy_id`
 * against which `offerOf` checks the staff right in an edit.
 */
function pharmacyQuote({ pharmacy_id, quote_id }: { pharmacy_id: unknown; quote_id: unknown }) {
  const quote = quotes().get(quote_id)
  return sameId(quote.pharmacy_id, pharmacy_id) ? quote : notFound()
}

on('getStoreProductList', ({ params }) => {
  const field = SEARCH_FIELDS[params.search_field as keyof typeof SEARCH_FIELDS]
  const found = field
    ? medicines().rows.filter((row) => matches(params.search, row[field]))
    : searchMedicines(params.search)
  const rows = found.map((medicine) => {
    const quote = quoteOf(medicine.id, params.pharmacy_id)
    return { ...medicineSummary(medicine), has_quote: Boolean(quote), quote }
  })
  return paged(rows, params)
})

on('getQuoteMedicine', ({ params }) => {
  // The empty array makes `flatMap` drop a medicine that the pharmacy does not quote. Each of the
  // two switches narrows the list only when it is true.
  const rows = searchMedicines(params.search)
    .flatMap((medicine) => quoteOf(medicine.id, params.pharmacy_id) ?? [])
    .map(quoteRecord)
    .filter(({ status }) => !isTrue(params.on_sale) || status !== 'out-of-stock')
    .filter(({ medicine }) => !isTrue(params.not_medicine) || medicineTypeTag(medicine) === '非药品')
  return paged(sorted(rows, params), params)
})

on('getQuoteDetails', ({ params }) => {
  // Unknown ids are skipped and the order of the request is kept: if there is no quote 99,
  // "3,99,5" gives quotes 3 and 5.
  const found = params.ids.split(',').flatMap((id) => quotes().find(id) ?? [])
  return paged(found.map(quoteRecord), params)
})

on('getMeStoreMedicineDetail', ({ params }) => quoteRecord(pharmacyQuote(params)))

function offerOf({ params, user }: RestRequest<QuoteRequest>) {
  requireStaffOf(user, params.pharmacy_id)
  const { status, commitment, source, expire } = params
  // The negation refuses NaN as well as zero and less, since a comparison with NaN is false.
  if (!(asNumber(params.price) > 0)) refuse('价格有误')
  return {
    status,
    commitment,
    source,
    expire: expire ?? undefined,
    price: asNumber(params.price),
    stock: asNumber(params.stock),
    limit: asNumber(params.limit),
  }
}

on('addQuoteMedicine', (request) => {
  const offer = offerOf(request)
  const { id, name } = pharmacies().get(request.params.pharmacy_id)
  const medicine_id = medicines().get(request.params.medicine_id).id
  // A pharmacy holds at most one quote for a medicine; a second has to be made as an edit.
  if (quoteOf(medicine_id, id)) refuse('该产品已上架')
  quotes().insert({ ...offer, medicine_id, name, pharmacy_id: Number(id), min_buy_num: 1, date_created: now() })
})

// Both arguments are worked out before anything is assigned, so a refused edit leaves the quote as
// it was.
on('editQuoteMedicine', (request) => void Object.assign(pharmacyQuote(request.params), offerOf(request)))
