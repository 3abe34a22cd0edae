/*
 * Seeds the cart of the account `customer` with four lines, of which only the first is selected. A
 * line points to a quote, a medicine as one pharmacy sells it, and not to the medicine itself.
 */
import { defineTable } from '../../core/state'
import { MedicineId } from './medicines'
import { PharmacyId } from '../pharmacy/pharmacies'
import { quoteIdOf } from './quotes'
import { accounts } from '../account/users'

export const CartLineId = { cold: 1, pressure: 2, cough: 3, calcium: 4 } as const

export interface CartLine {
  id: number
  user_id: number
  quote_id: number
  num: number
  is_selected: boolean
}

/**
 * The quote ids are worked out once, when the module loads. The calcium line names its pharmacy;
 * the others leave it to `quoteIdOf`.
 */
const ROWS = [
  [CartLineId.cold, quoteIdOf(MedicineId.cold), 2, true],
  [CartLineId.pressure, quoteIdOf(MedicineId.pressure), 1, false],
  [CartLineId.cough, quoteIdOf(MedicineId.cough), 1, false],
  [CartLineId.calcium, quoteIdOf(MedicineId.calcium, PharmacyId.order), 1, false],
] as const

export const cartLines = defineTable(() =>
  ROWS.map(([id, quote_id, num, is_selected]): CartLine => ({
    id,
    quote_id,
    num,
    is_selected,
    user_id: accounts.customer.id,
  })),
)
