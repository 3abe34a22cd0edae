import type { PageParams } from '@/api/types/common'
import type { PackageRecord } from '@/api/types/packages'
import type { PharmacyListing } from '@/api/types/pharmacy'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import type { ChoosableProduct } from '@/features/shop/purchaseList/productChoice'
import { asList } from '@/utils/loose'
import { required } from '../forms/required'

export interface ChoosablePharmacy extends PharmacyListing {
  check?: boolean
  showQuote?: boolean
  quoteList?: (PackageRecord & { check?: boolean })[]
}

/** Each row carries its own marks, so that a tick redraws that row alone. */
export type ChooserRow = ChoosableProduct | ChoosablePharmacy

export interface ChooserSource {
  fetchRows(params: PageParams & { search: string }): Promise<ChooserRow[]>
  /** Several products, one product with one of its quotes, or one pharmacy with one of its packages. */
  select: 'multiple' | 'quote' | 'package'
}

const ownQuotes: ChooserSource = {
  select: 'multiple',
  async fetchRows(params) {
    const { data } = await apiRequest('getStoreQuoteList', { ...params, pharmacyId: required(getCurrentPharmacyId()) })
    return asList(data).map(({ id, pharmacy_id, price, medicine }) => ({
      id,
      ...medicine,
      quote_id: id,
      pharmacy_id,
      price,
      num: 1,
    }))
  },
}

const medicines: ChooserSource = {
  select: 'quote',
  async fetchRows(params) {
    const { data } = await apiRequest('getMedicineC3', { ...params, width: 160 })
    return asList(data).map(({ id = '', ...medicine }) => ({ ...medicine, id }))
  },
}

const pharmacies: ChooserSource = {
  select: 'package',
  fetchRows: async (params) => asList((await apiRequest('getAllShop', params)).data),
}

/** By the `mode` of the chooser's address. */
export const CHOOSER_SOURCES = new Map([
  ['1', ownQuotes],
  ['2', medicines],
  ['3', pharmacies],
])

/**
 * Unticks everything, toggles the tapped row's quote list and closes the others. The tapped row ticks itself
 * afterwards.
 */
export function singleOut(rows: ChooserRow[], tapped: ChooserRow) {
  for (const row of rows) {
    row.check = false
    row.showQuote = row === tapped && !row.showQuote
    for (const entry of row.quoteList ?? []) entry.check = false
  }
}
