import type { MedicineQuote, MedicineSummary } from '@/api/types/medicine'
import { tryRequest } from '@/common/request'
import { asList } from '@/utils/loose'
import type { Yuan } from '@/utils/money'

const EVERY_QUOTE = -1

export interface ChoosableQuote extends MedicineQuote {
  title?: string
  check?: boolean
}

/** A product with the marks that its row and the list around it share. */
export interface ChoosableProduct extends MedicineSummary {
  price?: Yuan
  check?: boolean
  /** Set by the list. */
  showQuote?: boolean
  quoteList?: ChoosableQuote[]
}

export function toggleProduct(product: ChoosableProduct) {
  product.check = !product.check
}

export function chooseQuote(product: ChoosableProduct, chosen: ChoosableQuote) {
  for (const quote of product.quoteList ?? []) quote.check = quote === chosen
}

/** The quotes are kept once they have arrived; a failed load is tried again at the next opening. */
export async function loadShownQuotes(product: ChoosableProduct) {
  if (!product.showQuote || product.quoteList) return
  const answer = await tryRequest('getMedicineQuote', { medicine_id: product.id, page_size: EVERY_QUOTE })
  if (answer) product.quoteList ??= asList(answer.data)
}
