/*
 * Derives what the product page shows and what an order carries from a product and the chosen
 * specs. `selectionOf` settles once whether the combination's offer or the product's applies, and
 * the refusals and the draft read its result, so the price shown and the price ordered agree. The
 * refusal functions return a text for the customer, or undefined when nothing stands in the way.
 */
import type { CivilianOrderDraft } from '@/api/types/mallProduct'
import { formatPriceOrEmpty } from '@/utils/money'
import { atWidth, BANNER_WIDTH } from '@/utils/pictureWidth'
import { formatWeightKg } from '@/utils/weight'
import type { MallProduct } from './product'
import { choiceText, currentDetail, isComplete, type Choice } from './specs'

export type Selection = ReturnType<typeof selectionOf>

/** A product as it stands under the customer's choice of specs. */
export function selectionOf(product: MallProduct, choice: Choice) {
  // Undefined until the choice is complete, enabled and in stock; the product's own offer stands
  // in meanwhile. From a combination only an empty code falls back to the product's, so its price
  // of 0 stays 0.
  const detail = currentDetail(product, choice)
  const offer = detail ? { ...detail, code: detail.code || product.offer.code } : product.offer
  return {
    product,
    detail,
    offer,
    valueIds: isComplete(product, choice) ? [...choice] : [],
    specText: choiceText(product, choice),
    cover: atWidth(product.banners[0] ?? '', BANNER_WIDTH),
    priceText: formatPriceOrEmpty(offer.salePrice) || '暂无报价',
    originalPriceText: offer.originalPrice > offer.salePrice ? formatPriceOrEmpty(offer.originalPrice) : '',
    weightText: formatWeightKg(detail?.weight),
    maxQuantity: Math.max(Math.floor(offer.stock), 1),
    lacksSpec: product.groups.length > 0 && !detail,
  }
}

/**
 * The missing spec is checked first, because until a combination applies the stock is that of the
 * product as a whole.
 */
export function purchaseRefusal({ lacksSpec, offer }: Selection) {
  if (lacksSpec) return '请选择完整规格'
  if (offer.stock <= 0) return '库存不足'
}

/**
 * `maxQuantity` is at least 1 even without stock, so this check cannot replace `purchaseRefusal`,
 * which must come first.
 */
export function quantityRefusal({ maxQuantity }: Selection, quantity: number) {
  // Written as a negation so that NaN is refused too.
  if (!(quantity >= 1)) return '请选择购买数量'
  if (quantity > maxQuantity) return '超出库存数量'
}

export type Purchase = Pick<CivilianOrderDraft, 'product_id' | 'live_id' | 'quantity'>

export function orderDraft(selection: Selection, purchase: Purchase): CivilianOrderDraft {
  const { product, offer } = selection
  const { record } = product
  return {
    ...purchase,
    product_name: product.name,
    cover: selection.cover,
    sale_price: offer.salePrice,
    original_price: offer.originalPrice,
    spec_detail_id: selection.detail?.id ?? null,
    spec_text: selection.specText,
    value_ids: selection.valueIds,
    weight: offer.weight,
    code: offer.code,
    stock: offer.stock,
    pharmacy_id: record.pharmacy_id ?? '',
    pharmacy_name: product.pharmacyName,
    delivery_by: record.delivery_by ?? '',
    supplier_id: record.supplier_id ?? '',
    supplier_name: product.supplierName,
    category_id: record.category_id ?? null,
    category_name: product.categoryName,
  }
}
