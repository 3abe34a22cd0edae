/*
 * Words an order's item count: packages with 2 set_items and an item_num of 3 read 共3件套餐 包含6件商品.
 */
import type { SalesOrderRecord } from '@/api/types/sales'
import { hasPackage } from '@/features/orders/medicineOrders/lines'
import { asList } from '@/utils/loose'

export function orderCountText({ items, item_num = 0 }: SalesOrderRecord) {
  if (!hasPackage(items)) return `共${item_num}件商品`
  const products = asList(items).flatMap((line) => asList(line.set_items)).length
  return `共${item_num}件套餐 包含${products * item_num}件商品`
}
