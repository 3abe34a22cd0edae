/*
 * Gives the placement guard a way to send a confirmation and a way to find an order already placed
 * for it. The search compares the preview with one page of ten orders by time, total and goods.
 */
import type { MedicineOrderRecord, OrderConfirmation } from '@/api/types/order'
import { apiRequest } from '@/common/request'
import { parseServerTime } from '@/utils/date'
import { asList } from '@/utils/loose'
import { createPlacementGuard } from '../placementGuard'

/**
 * Sorting makes the order of the items irrelevant: a total of "30.00" with 5x1 and 3x2 gives
 * "30,3x2,5x1".
 */
const goodsOf = ({ items, total_price }: MedicineOrderRecord) =>
  [
    Number(total_price),
    ...asList(items)
      .map(({ id, num }) => `${id}x${num}`)
      .sort(),
  ].join()

async function findPlaced(preview: MedicineOrderRecord, since: number) {
  const newest = { page: 1, page_size: 10, order_status: 'all', search: '', search_field: 'order_code' } as const
  const { data } = await apiRequest('getOrder', newest)
  // An order without a readable time counts as 0, too old for any real since.
  const isRecent = (order: MedicineOrderRecord) => (parseServerTime(order.order_time) ?? 0) >= since
  return asList(data).find((order) => isRecent(order) && goodsOf(order) === goodsOf(preview))
}

/** Every confirmation places an order, so each goes through the guard. */
export function createOrderPlacer() {
  const placeOnce = createPlacementGuard()

  return (confirmation: OrderConfirmation, preview: MedicineOrderRecord) =>
    placeOnce<MedicineOrderRecord>({
      send: async () => (await apiRequest('editOrder', confirmation)).data ?? {},
      findPlaced: (since) => findPlaced(preview, since),
    })
}
