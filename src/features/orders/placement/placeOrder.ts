import { createOnce } from '@/common/createOnce'
import type { OrderListMode } from '@/features/orders/medicineOrders/list/tabs'
import { openOrders } from '@/features/orders/medicineOrders/openMedicineOrders'
import { STORE_ORDERS_PATH } from '@/features/orders/medicineOrders/paths'
import { toast } from '@/platform/feedback'
import { topPage, toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'

interface Placement<Order> {
  /** Makes the one request that creates the order. */
  send: () => Promise<Order>
  /** In which that order will stand: one of the user's own, or the store's. */
  list: OrderListMode | 'store'
  /** The page of the task, if this is not its first request: the user may have left already. */
  page?: unknown
}

/**
 * `createOnce` for an order. A user who has left the page is told where the order is; what the caller opens next must not
 * open then.
 */
export const placeOrder = <Order>({ send, list, page = topPage() }: Placement<Order>) =>
  createOnce({
    words: { item: '订单', step: '下单' },
    async send() {
      const order = await send()
      // "我的订单" opens on the kind ordered last.
      if (list !== 'store') storage.set('orderListMode', list)
      if (topPage() !== page) toast('订单已提交，可在订单列表中查看', { duration: 3000 })
      return order
    },
    openList: () => (list === 'store' ? toPath(STORE_ORDERS_PATH) : openOrders(list)),
  })
