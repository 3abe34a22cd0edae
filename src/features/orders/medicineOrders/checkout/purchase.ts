/*
 * Reads the checkout query into the lines to buy, then shapes them into the request bodies for the
 * preview and for the confirmation. The query holds strings, so recipe, cart and goods numbers are
 * converted on the way.
 */
import type { RecipeRecord } from '@/api/types/doctor'
import type { OrderConfirmation, OrderPreviewParams, QuoteLine } from '@/api/types/order'
import { apiRequest } from '@/common/request'
import { asList, asNumber, asRecord, parseJson } from '@/utils/loose'

export type CheckoutQuery = Partial<
  Record<'recipe_id' | 'tableId' | 'cartList' | 'cart_ids' | 'qid' | 'num' | 'live_id', string>
>

/** What is being bought. */
export interface Purchase {
  lines: QuoteLine[]
  recipe?: RecipeRecord
}

const toLines = (list: unknown) =>
  asList(list)
    .map(asRecord)
    .map((line): QuoteLine => ({ quote_id: asNumber(line.quote_id), num: asNumber(line.num) }))

export async function readPurchase(query: CheckoutQuery): Promise<Purchase> {
  // A recipe wins over `cartList`, and `cartList` over `qid`; with none of them the lines stay
  // empty.
  if (query.recipe_id) {
    const recipe = (await apiRequest('getRecipe', { id: query.recipe_id })).data ?? undefined
    return { lines: toLines(recipe?.medicines), recipe }
  }
  if (query.cartList) return { lines: toLines(parseJson(query.cartList)) }
  return { lines: query.qid ? toLines([{ quote_id: query.qid, num: query.num }]) : [] }
}

export const previewParams = (
  { lines, recipe }: Purchase,
  { tableId, live_id }: CheckoutQuery,
): OrderPreviewParams => ({
  medicines: lines,
  ...(recipe && { recipe_id: recipe.id }),
  ...(recipe && tableId && { customer_info_id: Number(tableId) }),
  ...(live_id && { live_id }),
})

/**
 * Optional keys are left out rather than sent empty; `cart_ids` of "3,8" becomes [3, 8].
 */
export const confirmationParams = (
  { lines }: Purchase,
  { recipe_id, live_id, cart_ids }: CheckoutQuery,
): OrderConfirmation => ({
  medicines: lines,
  ...(recipe_id && { recipe_id: Number(recipe_id) }),
  ...(live_id && { live_id }),
  ...(cart_ids && { cart_ids: cart_ids.split(',').map(Number) }),
})
