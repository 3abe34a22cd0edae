import type { MedicineQuote } from '@/api/types/medicine'
import { asNumber } from '@/utils/loose'

/** 0 when no quote has a price. */
export function lowestPrice(quotes: MedicineQuote[]) {
  const prices = quotes.map((quote) => asNumber(quote.price)).filter((price) => price > 0)
  return prices.length ? Math.min(...prices) : 0
}
