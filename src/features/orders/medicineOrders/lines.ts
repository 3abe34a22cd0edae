/*
 * Works out what an order's page and card show from its lines. `hasPackage` settles which reading
 * applies: in a package the goods sit in `set_items`, otherwise the lines are the goods
 * themselves. `describeReceipt` takes the groups and the prescription flag from that choice, and
 * `countText` makes its own for the card.
 */
import type { MedicineOrderRecord, OrderLine } from '@/api/types/order'
import { asList } from '@/utils/loose'
import { isAnyOf, OrderStatus } from './codes'

const NO_CATEGORY = '无分类'

export const hasPackage = (lines: OrderLine[] | null | undefined) => asList(lines).some((line) => line.is_set)

/**
 * An `FMH` medicine counts only if it has a `reg_code1`; a line without a medicine never does.
 */
function needsPrescription({ medicine }: OrderLine) {
  const { type, reg_code1 } = medicine ?? {}
  return type === 'RX' || type === 'HERB' || (type === 'FMH' && Boolean(reg_code1))
}

/** In the order in which the categories first occur; lines without one come last. */
function groupByCategory(lines: OrderLine[]) {
  const categoryOf = (line: OrderLine) => line.medicine?.category_1 || NO_CATEGORY
  // The fallback title is taken out here and added once at the end, which keeps it last: A, none,
  // B, A gives A, B, 无分类.
  const named = lines.map(categoryOf).filter((title) => title !== NO_CATEGORY)
  return [...new Set(named), NO_CATEGORY]
    .map((title) => ({ title, lines: lines.filter((line) => categoryOf(line) === title) }))
    .filter((group) => group.lines.length)
}

export function describeReceipt(lines: OrderLine[], order: MedicineOrderRecord) {
  const packageLine = hasPackage(lines) && !order.custom_quote_set ? lines[0] : undefined
  const prescribed = packageLine
    ? lines.some((line) => line.make_recipe || asList(line.set_items).some(needsPrescription))
    : lines.some(needsPrescription)
  const { cancelled, cancelledByPharmacy, refunded } = OrderStatus
  const isVoid = isAnyOf(order.order_status, cancelled, cancelledByPharmacy, refunded)

  return {
    packageLine,
    groups: groupByCategory(packageLine ? asList(packageLine.set_items) : lines),
    showsPrescription: !isVoid && (prescribed || Boolean(order.recipe_id)),
  }
}

/** The count at the foot of an order card. */
export function countText(order: MedicineOrderRecord, forCustomer: boolean) {
  const { items, total_num, item_num = 0, set_num } = order
  if (!hasPackage(items)) return `共${(forCustomer ? total_num : item_num) ?? 0}件商品`

  // Counts entries, not quantities, and serves only if `set_num` and `total_num` are both empty or
  // 0: 3 entries with `item_num` 2 give 6.
  const contents = asList(items).flatMap((line) => asList(line.set_items)).length
  return `共${total_num || item_num}件套餐 包含${set_num || total_num || contents * item_num}件商品`
}
