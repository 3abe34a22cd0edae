import { alert, confirm } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'

interface Placement<Order> {
  /** Says what is bought, and for whom if not for the user, in a text that is the same whenever it is bought again. */
  goods: string
  /** Makes the one request that creates the order. */
  send: () => Promise<Order>
  /** Opens the list in which that order would stand. */
  openOrders: () => unknown
}

const MAY_EXIST = { title: '订单可能已提交', content: '没有收到服务器的答复，请先到订单列表查看，以免重复下单。' }

// A dismissed modal counts as cancelled, so ordering must be the confirming button.
const ORDER_AGAIN = {
  title: '订单可能已提交',
  content: '这些商品的上一笔订单没有收到答复，可能已经下单成功。',
  cancelText: '查看订单',
  confirmText: '重新下单',
}

const marks = () => storage.get('unanswered_orders') ?? []
const mark = (goods: string) => storage.set('unanswered_orders', [...marks(), goods])

function unmark(goods: string) {
  const left = marks()
  if (!left.includes(goods)) return
  left.splice(left.indexOf(goods), 1)
  storage.set('unanswered_orders', left)
}

/** The `goods` of these products, in whatever order and number they are bought. */
export const goodsOf = (kind: string, ids: readonly unknown[]) => `${kind}:${ids.map(String).sort().join()}`

/**
 * The server takes every request for a new order, so goods stay marked, until sign-out, while their request has no
 * answer. Ordering marked goods asks first, and gives undefined when the user would rather look at the orders.
 */
export async function placeOrder<Order>({ goods, send, openOrders }: Placement<Order>): Promise<Order | undefined> {
  if (marks().includes(goods) && !(await confirm(ORDER_AGAIN))) return void (await openOrders())

  mark(goods)
  try {
    const order = await send()
    unmark(goods)
    return order
  } catch (error) {
    if (error instanceof ApiError && error.unanswered) void alert(MAY_EXIST)
    else unmark(goods)
    throw error
  }
}
