import type { MedicineOrderRecord, OrderConfirmation } from '@/api/types/order'
import { apiRequest } from '@/common/request'
import { parseServerTime } from '@/utils/date'
import { asList, asRecord, isPresent } from '@/utils/loose'

/** How far the phone's clock may run ahead of the server's. */
const CLOCK_SLACK_MS = 2 * 60_000
const GATEWAY_CODES = [502, 503, 504]

/** The request may have been carried out although no answer of the server came back. */
function isUnanswered(error: unknown) {
  const { code, msg } = asRecord(error)
  return (!isPresent(code) && !msg) || GATEWAY_CODES.includes(Number(code))
}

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
  const isRecent = (order: MedicineOrderRecord) => (parseServerTime(order.order_time) ?? 0) >= since - CLOCK_SLACK_MS
  return asList(data).find((order) => isRecent(order) && goodsOf(order) === goodsOf(preview))
}

/** Every confirmation places an order, so after one that timed out the next first looks whether that order exists. */
export function createOrderPlacer() {
  let unansweredSince: number | undefined

  return async function place(
    confirmation: OrderConfirmation,
    preview: MedicineOrderRecord,
  ): Promise<MedicineOrderRecord> {
    const placed = unansweredSince && (await findPlaced(preview, unansweredSince))
    if (placed) return placed

    const sentAt = Date.now()
    try {
      return (await apiRequest('editOrder', confirmation)).data ?? {}
    } catch (error) {
      if (isUnanswered(error)) unansweredSince ??= sentAt
      throw error
    }
  }
}
