import { alert, confirm, toast } from '@/platform/feedback'
import { topPage } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { userHasLeft } from '@/platform/whileHere'
import { ApiError } from '@/utils/failure'

interface Placement<Order> {
  /** A key for what is bought, and for whom if not for the user. Buying the same again must give the same key. */
  goods: string
  /** Makes the one request that creates the order. */
  send: () => Promise<Order>
  /** Opens the list in which that order would stand. */
  openOrders: () => unknown
  /** The page of the task, if this is not its first request: the user may have left already. */
  page?: unknown
}

const MAY_EXIST = { title: '订单可能已提交', content: '没有收到服务器的答复，请先到订单列表查看，以免重复下单。' }

// Dismissing a modal counts as cancelling it, so "重新下单" has to be the confirm button.
const ORDER_AGAIN = {
  title: '订单可能已提交',
  content: '这些商品的上一笔订单没有收到答复，可能已经下单成功。',
  cancelText: '查看订单',
  confirmText: '重新下单',
}

const tellWhereItIs = () => toast('订单已提交，可在订单列表中查看', { duration: 3000 })

const marks = () => storage.get('unanswered_orders') ?? []
const mark = (goods: string) => storage.set('unanswered_orders', [...marks(), goods])
const unmark = (goods: string) =>
  storage.set(
    'unanswered_orders',
    marks().filter((marked) => marked !== goods),
  )

/** The `goods` key of these products. Their sequence and quantities do not matter. */
export const goodsOf = (kind: string, ids: readonly unknown[]) => `${kind}:${ids.map(String).sort().join()}`

/**
 * Guards against ordering twice, since the server makes a new order of every request.
 * Goods whose request got no answer stay marked until they have been ordered, or until sign-out. Ordering them again asks
 * first, and resolves with undefined if the user chooses to look at the order list instead. A user who has left the page is
 * told where the order is; what the caller opens next must not open then.
 */
export async function placeOrder<Order>({
  goods,
  send,
  openOrders,
  page = topPage(),
}: Placement<Order>): Promise<Order | undefined> {
  const isRepeated = marks().includes(goods)
  if (isRepeated && !(await confirm(ORDER_AGAIN))) return void (await openOrders())

  if (!isRepeated) mark(goods)
  try {
    const order = await send()
    unmark(goods)
    if (topPage() !== page) tellWhereItIs()
    return order
  } catch (error) {
    if (error instanceof ApiError && error.unanswered) void alert(MAY_EXIST)
    else if (!isRepeated) unmark(goods)
    throw error
  }
}

/** For the `.catch` of a new order's payment, which does not begin once the user has left the page. */
export function tellWhoHasLeft(error: unknown): never {
  if (userHasLeft(error)) tellWhereItIs()
  throw error
}
