/*
 * Gives the placement guard two ways to work: send a confirmation, or find the order that an
 * earlier sending already made. The search compares the newest orders with the preview by goods,
 * total and time. The list of sent address ids is shared by all calls to one placer, and a new
 * placer starts with an empty one.
 */
import type { Id } from '@/api/types/common'
import type { MedicineOrderRecord, OrderConfirmation } from '@/api/types/order'
import { apiRequest } from '@/common/request'
import { parseServerTime } from '@/utils/date'
import { asList } from '@/utils/loose'
import { isCancelled } from '../codes'
import { createPlacementGuard } from '../placementGuard'

/**
 * The key ignores line order and price format: a total of "12.50" with 2 of item 7 and 1 of item 3
 * gives "12.5,3x1,7x2".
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
  // A time that cannot be read counts as 0, hence as older than `since`.
  const isRecent = (order: MedicineOrderRecord) =>
    (parseServerTime(order.order_time, { zone: 'beijing' }) ?? 0) >= since
  return asList(data).find((order) => isRecent(order) && !isCancelled(order) && goodsOf(order) === goodsOf(preview))
}

/** Every confirmation places an order, so each goes through the guard. */
export function createOrderPlacer() {
  const placeOnce = createPlacementGuard()
  const sentAddressIds: (Id | undefined)[] = []

  async function send(confirmation: OrderConfirmation) {
    // Noted before the request, because a sending that fails may still have placed an order with
    // this address.
    sentAddressIds.push(confirmation.address?.id)
    return (await apiRequest('editOrder', confirmation)).data ?? {}
  }

  async function recover({ address: shown }: OrderConfirmation, preview: MedicineOrderRecord, since: number) {
    const order = await findPlaced(preview, since)
    // The payment follows at once, so the order must go to the address that is on screen now.
    if (order?.order_id && sentAddressIds.some((id) => id !== shown?.id)) {
      const { name = '', phone = '', region = '', address = '' } = shown ?? {}
      await apiRequest('editOrderAddress', { id: order.order_id, name, phone, region, address })
    }
    return order
  }

  return (confirmation: OrderConfirmation, preview: MedicineOrderRecord) =>
    placeOnce<MedicineOrderRecord>({
      send: () => send(confirmation),
      findPlaced: (since) => recover(confirmation, preview, since),
    })
}
