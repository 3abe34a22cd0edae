/*
 * Holds three steps on a loaded order: cancelling it, confirming its receipt and reviewing its
 * goods. Each sends its request together with a test for the status the order should reach, then
 * toasts and loads the order again. `useAction` runs them one at a time and catches a failed
 * request, so the lines after that request are skipped and the input stays.
 */
import { reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { MallOrderStatus } from '@/api/types/mallOrder'
import { takeOwnStep, takeStep } from '@/common/request'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { isPresent } from '@/utils/loose'
import { useAction } from '../useAction'
import { hasBecome, type Detail } from '../useDetail'
import type { MallOrderView } from './view'

/**
 * The review of one order line while it is being written; `content` is trimmed only in what is
 * sent.
 */
export interface MallReviewEntry {
  orderItemId: Id
  productName: string
  rating: number
  content: string
}

type Order = Detail<MallOrderView>

const BEST_RATING = 5

/**
 * Several statuses may prove the same step: a received order may already be 'completed' instead of
 * 'pending_evaluation'.
 */
const reaches = (order: Order, ...statuses: MallOrderStatus[]) =>
  hasBecome(order, ({ orderStatus }) => statuses.some((status) => status === orderStatus))

// Each step stays busy until the order has been loaded again, so that its button cannot be tapped twice.

export function useCancelling(order: Order) {
  const action = useAction('取消订单失败')
  const visible = ref(false)
  const reason = ref('')

  function start() {
    reason.value = ''
    visible.value = true
  }

  async function submitMallOrderCancel() {
    // Spaces alone are no reason. The dialog stays open, as `visible` is not touched.
    if (!reason.value.trim()) return toast('请填写取消原因')
    await takeStep(
      'cancelMallOrderByUser',
      { id: order.id(), reason: reason.value.trim() },
      reaches(order, 'closed', 'refunding'),
    )
    visible.value = false
    toastSuccess('订单已取消')
    await order.load()
  }

  return reactive({ action, visible, reason, start, submit: () => action.run(submitMallOrderCancel) })
}

export function useReceiving(order: Order) {
  const action = useAction('确认收货失败')

  async function confirmMallOrderReceipt() {
    await takeStep('receiveMallOrder', { id: order.id() }, reaches(order, 'pending_evaluation', 'completed'))
    toastSuccess('确认收货成功')
    await order.load()
  }

  async function start() {
    // The question is asked outside `action.run`, so the step is not busy and shows no loading
    // while the dialog waits.
    if (await confirm({ title: '提示', content: '确认已收到商品吗？' })) await action.run(confirmMallOrderReceipt)
  }

  return reactive({ action, start })
}

export function useReviewing(order: Order) {
  const action = useAction('提交评价失败')
  const entries = ref<MallReviewEntry[]>([])

  function start() {
    // The server is told the line's id, so a line without one is left out: three lines, one of
    // them without an id, give two entries with rating 5 and no text. Starting again discards what
    // was typed.
    entries.value = (order.data?.items ?? []).flatMap(({ orderItemId, productName }) =>
      isPresent(orderItemId) ? { orderItemId, productName, rating: BEST_RATING, content: '' } : [],
    )
    if (!entries.value.length) toast('暂无可评价商品')
  }

  function close() {
    // There is no separate flag for an open review: an empty list means that none is being
    // written.
    entries.value = []
  }

  async function submitMallOrderReview() {
    const items = entries.value.map(({ orderItemId, rating, content }) => ({
      order_item_id: orderItemId,
      rating,
      content: content.trim(),
    }))
    await takeOwnStep('reviewMallOrder', { id: order.id(), items }, reaches(order, 'completed'))
    close()
    toastSuccess('评价成功')
    await order.load()
  }

  return reactive({ action, entries, start, close, submit: () => action.run(submitMallOrderReview) })
}
