import { createOnce } from '@/common/createOnce'
import { toast } from '@/platform/feedback'
import { topPage } from '@/platform/navigation'
import { userHasLeft } from '@/platform/whileHere'

interface Placement<Order> {
  /** A key for what is bought, and for whom if not for the user. */
  goods: string
  /** Makes the one request that creates the order. */
  send: () => Promise<Order>
  /** Opens the list in which that order would stand. */
  openOrders: () => unknown
  /** The page of the task, if this is not its first request: the user may have left already. */
  page?: unknown
}

const tellWhereItIs = () => toast('订单已提交，可在订单列表中查看', { duration: 3000 })

/** The `goods` key of these products. Their sequence and quantities do not matter. */
export const goodsOf = (kind: string, ids: readonly unknown[]) => `${kind}:${ids.map(String).sort().join()}`

/**
 * `createOnce` for an order. A user who has left the page is told where the order is; what the caller opens next must not
 * open then.
 */
export const placeOrder = <Order>({ goods, send, openOrders, page = topPage() }: Placement<Order>) =>
  createOnce({
    words: { item: '订单', step: '下单' },
    key: goods,
    async send() {
      const order = await send()
      if (topPage() !== page) tellWhereItIs()
      return order
    },
    openList: openOrders,
  })

/** For the `.catch` of a new order's payment, which does not begin once the user has left the page. */
export function tellWhoHasLeft(error: unknown): never {
  if (userHasLeft(error)) tellWhereItIs()
  throw error
}
