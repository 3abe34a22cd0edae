/*
 * Keeps the cart lines of each user and shows them grouped by pharmacy with a total. Handlers
 * reach the lines through linesOf, so a user works on their own lines only. A line holds just the
 * quote's id and the amount; price, stock and pharmacy are read from the quote on each request.
 */
import type { CartRow } from '@/api/types/cart'
import { asNumber, isTrue, sameId } from '@/utils/loose'
import { preciseCalc } from '@/utils/money'
import { notFound, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { cartLines, type CartLine } from '../../seed/shop/cart'
import { medicines } from '../../seed/shop/medicines'
import { sum } from '../../seed/orders/orderPricing'
import { pharmacies } from '../../seed/pharmacy/pharmacies'
import { medicineSummary, quotes } from '../../seed/shop/quotes'
import type { User } from '../../seed/account/users'
import { orderPlacedListeners } from '../orders/medicineOrders'

const linesOf = (userId: number) => cartLines().rows.filter((line) => line.user_id === userId)

const ownLine = (id: unknown, user: User) => linesOf(user.id).find((line) => sameId(line.id, id)) ?? notFound()

const inStock = (quoteId: unknown, num: number) => (num <= quotes().get(quoteId).stock ? num : refuse('库存不足'))

function cartRow({ user_id: _, ...line }: CartLine) {
  const { medicine_id, price, min_buy_num } = quotes().get(line.quote_id)
  const medicine = medicineSummary(medicines().get(medicine_id))
  return { ...line, medicine, quotes: { price, min_buy_num, medicine } } satisfies CartRow
}

on('getCartList', ({ user }) =>
  pharmacies().rows.flatMap(({ id, name }) => {
    const lines = linesOf(user.id).filter((line) => quotes().get(line.quote_id).pharmacy_id === id)
    const carts = lines.map(cartRow)
    // Lines that are not selected are still listed but do not count towards the total.
    const amounts = carts.filter((row) => row.is_selected).map((row) => preciseCalc(row.quotes.price, row.num, '*'))
    // The empty array makes flatMap leave out a pharmacy from which the user has nothing in the
    // cart.
    return carts.length ? [{ id, name, carts, total_price: sum(amounts) }] : []
  }),
)

on('addCart', ({ params, user }) => {
  const quote_id = asNumber(params.quote_id)
  const held = linesOf(user.id).find((line) => line.quote_id === quote_id)
  // The stock has to cover the old and new amounts together. With 2 held, 3 added and a stock of
  // 4, the request for 5 is refused and the line stays at 2.
  const fields = { num: inStock(quote_id, asNumber(params.num) + (held?.num ?? 0)), is_selected: true }
  if (held) Object.assign(held, fields)
  else cartLines().insert({ ...fields, quote_id, user_id: user.id })
})

on('editCart', ({ params, user }) => {
  const line = ownLine(params.id, user)
  // The amount replaces the old one here, whereas addCart adds to it.
  line.num = inStock(line.quote_id, asNumber(params.num))
  line.is_selected = isTrue(params.is_selected)
})

on('delCarts', ({ all, user }) => all('ids').forEach((id) => cartLines().remove(ownLine(id, user).id)))

orderPlacedListeners.push((order, { cart_ids = [] }) => {
  // linesOf returns a filtered copy, so removing rows does not disturb the loop. An order that
  // names no cart_ids leaves the cart alone.
  for (const { id } of linesOf(order.user_id)) if (cart_ids.includes(id)) cartLines().remove(id)
})
