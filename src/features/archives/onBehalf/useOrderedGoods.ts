import type { BehalfOrderBody } from '@/api/types/order'
import { apiRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import type { OrderTarget } from '@/store/orderTargets'
import { asNumber } from '@/utils/loose'
import type { Yuan } from '@/utils/money'
import { cartLines, cartTotal, groupCartItems, hasRx, packageLines, type GoodsLine } from '../goods/goods'
import { minimumPrice, type PriceTerms } from '../terms/priceTerms'

/** A package or a cart: what the form shows, and what the order then names. */
export interface OrderedGoods {
  isCart: boolean
  title?: string
  pharmacyName?: string
  lines: GoodsLine[]
  hasRx: boolean
  /** The list price and the way of payment that the form starts from. */
  terms: PriceTerms
  minimum?: Yuan
  medicines: BehalfOrderBody['medicines']
}

async function fetchPackage(id: string): Promise<OrderedGoods | undefined> {
  const { data: combo } = await apiRequest('comboDetail', { id })
  if (!combo?.id) return undefined
  return {
    isCart: false,
    title: combo.title,
    pharmacyName: combo.pharmacy_name,
    lines: packageLines(combo),
    hasRx: hasRx(combo),
    terms: { price: combo.price, pay_method: combo.pay_method ?? '', deposit: combo.deposit ?? 0 },
    minimum: minimumPrice(asNumber(combo.price), asNumber(combo.min_discount)),
    medicines: [{ quote_id: asNumber(combo.id), num: 1 }],
  }
}

function readCart({ items, pharmacy }: Pick<OrderTarget, 'items' | 'pharmacy'>): OrderedGoods | undefined {
  const rows = groupCartItems(items)
  if (!rows.length) return undefined
  return {
    isCart: true,
    pharmacyName: pharmacy.name,
    lines: cartLines(rows),
    hasRx: rows.some(({ is_rx }) => is_rx),
    terms: { price: cartTotal(rows), pay_method: 'cod' },
    medicines: rows.map(({ id, cartNum, price }) => ({ quote_id: asNumber(id), num: cartNum, price })),
  }
}

/** The package with this id, else the cart. Without a trainee there is nothing to order. */
export const useOrderedGoods = (target: Pick<OrderTarget, 'user' | 'items' | 'pharmacy'>, packageId?: string) =>
  useResourceOnce(async () => {
    if (!target.user.id) return undefined
    return packageId ? fetchPackage(packageId) : readCart(target)
  })
