import type { Id } from '@/api/types/common'
import type { MallOrderRecord, MallOrderRequest } from '@/api/types/mallOrder'
import { apiRequest } from '@/common/request'
import { createPlacementGuard } from '@/features/orders/medicineOrders/placementGuard'
import { parseServerTime } from '@/utils/date'
import { asList, asRecord, asText } from '@/utils/loose'

const goodsOf = ({ items }: Pick<MallOrderRecord, 'items'>) =>
  asList(items)
    .map((item) => `${item.product_id}/${item.spec_detail_id || ''}x${item.quantity}`)
    .join()

/** Among all orders: one that a coupon covers in full never waits for a payment. */
async function findPlaced(request: MallOrderRequest, since: number) {
  const { data } = await apiRequest('getMallOrderList', { page: 1, page_size: 10 })
  const isRecent = (order: MallOrderRecord) => (parseServerTime(order.date_created, { zone: 'beijing' }) ?? 0) >= since
  return asList(data).find(
    (order) => isRecent(order) && order.order_status !== 'closed' && goodsOf(order) === goodsOf(request),
  )
}

async function send(request: MallOrderRequest) {
  const answer = await apiRequest('createMallUserOrder', request)
  return { id: answer.data?.id ?? answer.data?.order_id ?? asText(asRecord(answer).id) }
}

/** Gives the function that creates the order. Its result may name no id although the order exists. */
export function createMallOrderPlacer() {
  const placeOnce = createPlacementGuard()

  return (request: MallOrderRequest) =>
    placeOnce<{ id?: Id }>({ send: () => send(request), findPlaced: (since) => findPlaced(request, since) })
}
