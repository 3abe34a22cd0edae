import { createOnce } from '@/common/createOnce'
import { toast } from '@/platform/feedback'
import { topPage } from '@/platform/navigation'

interface Placement<Order> {
  /** Makes the one request that creates the order. */
  send: () => Promise<Order>
  /** Opens the list in which that order would stand. */
  openOrders: () => unknown
  /** The page of the task, if this is not its first request: the user may have left already. */
  page?: unknown
}

/**
 * `createOnce` for an order. A user who has left the page is told where the order is; what the caller opens next must not
 * open then.
 */
export const placeOrder = <Order>({ send, openOrders, page = topPage() }: Placement<Order>) =>
  createOnce({
    words: { item: '订单', step: '下单' },
    async send() {
      const order = await send()
      if (topPage() !== page) toast('订单已提交，可在订单列表中查看', { duration: 3000 })
      return order
    },
    openList: openOrders,
  })
