/*
 * Turns the medicines of a prescription request into an order in two stages. The first stage needs
 * no recipe: it settles which table applies, refuses one that is not confirmed and fixes the
 * price. The returned function then takes the stored recipe, links it to the table and inserts the
 * order under its id.
 */
import type { OrderRecipeRequest } from '@/api/types/doctor'
import { DeliveryStatus, OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { sameId } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { addressesOf } from '../../seed/account/addresses'
import type { User } from '../../seed/account/users'
import type { Share } from '../../seed/archives/shares'
import type { Recipe } from '../../seed/health/recipes'
import { medicineOrders } from '../../seed/orders/medicineOrders'
import { priceOrder } from '../../seed/orders/orderPricing'
import { soldBy } from '../../seed/sales/orders'
import { packages } from '../../seed/shop/packages'
import { now } from '../../seed/time'
import { priceAtCheckout } from '../orders/medicineOrderControls'
import { ownTable } from './tables'

function priceTable({ pay_method = 'cod', price, deposit }: Share, { medicines: lines }: OrderRecipeRequest) {
  // A request without lines has no price, so the returned function links the table but inserts no
  // order.
  return lines.length ? priceOrder(lines, pay_method, { agreedPrice: price, deposit }) : undefined
}

/**
 * Checks and prices the order that comes with the prescription request of a health table or a product link.
 * The result places it for the stored request and gives its id.
 */
export function orderOfRequest(request: OrderRecipeRequest, user: User) {
  const { customer_info_id, product_link_id, address_id } = request
  const table = customer_info_id ? ownTable(user, customer_info_id) : undefined
  // Undefined means that nothing here has to be priced or placed. An address alone is enough to go
  // on.
  if (!table && !product_link_id && !address_id) return undefined
  if (table && table.status !== 'confirmed') refuse('请先确认健康信息')

  const priced = table ? priceTable(table, request) : priceAtCheckout(request.medicines)
  // The table's sharer comes before the sharer of the linked package. Without either, no seller
  // fields are added to the order.
  const sellerId = table?.sharer_id ?? packages().find(product_link_id)?.sharer_id
  const owesDeposit = table?.pay_method === 'intention_deposit'

  return (recipe: Recipe) => {
    recipe.custom_quote_set = Boolean(table?.custom_quote_set)
    // This runs before the price check, so a table without medicines is linked too. The link also
    // closes the table: isOpen in tables.ts turns false for a confirmed table that has a
    // recipe_id.
    if (table) table.recipe_id = recipe.id
    if (!priced) return undefined

    recipe.medicines = priced.items.map(({ id, num }) => ({ quote_id: Number(id), num }))
    return medicineOrders().insert({
      ...priced,
      ...(sellerId && soldBy(sellerId)),
      user_id: user.id,
      recipe_id: recipe.id,
      doctor_id: table?.doctor_id,
      order_time: now(),
      pay_status: PayStatus.unpaid,
      delivery_status: DeliveryStatus.waiting,
      order_status: owesDeposit ? OrderStatus.placed : OrderStatus.awaitingPrescription,
      custom_quote_set: recipe.custom_quote_set,
      address: addressesOf(user.id).find(({ id }) => sameId(id, address_id)) ?? null,
    }).id
  }
}
