/*
 * Gathers an application for an after-sale claim on one order and submits it. The order is loaded
 * first; its rows and amount are derived from it, while the form holds what the customer enters. A
 * single refusal text, computed from both, tells the page and the submission what still stands in
 * the way. The request is built from the same state when it is sent.
 */
import { computed, reactive } from 'vue'
import type { MallAfterSaleRequest, MallAfterSaleType } from '@/api/types/mallOrder'
import { apiRequest, takeOwnStep } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { toMallOrderItemView } from '../records'
import { parseReason } from '@/features/orders/medicineOrders/refundReason'
import { toastError } from '@/platform/feedback'
import { ignoreApiError, isRefusal } from '@/utils/failure'
import { asList } from '@/utils/loose'

const LEAVE_AFTER_MS = 1500

/** An application always claims the whole order. `reason` is the JSON text of the reason chosen beforehand. */
export function useAfterSaleApplication({ orderId: id, reason }: { orderId?: string; reason?: string }) {
  // Without an id this resolves to null, so there are no rows and the refusal says that nothing
  // can be returned.
  const order = useResource(async () => (id ? (await apiRequest('getMallOrderDetail', { id })).data : null))
  const form = reactive({
    type: 'return_refund' as MallAfterSaleType,
    reason: parseReason(reason).reason ?? '',
    description: '',
    pictures: [] as { url: string }[],
  })

  // The id is written after the spread so that it replaces an id from the view: the order item's
  // own id, or else that of its specification.
  const rows = computed(() =>
    asList(order.data?.items).map((item, index) => ({
      ...toMallOrderItemView(item, index),
      id: item.id ?? item.spec_detail_id ?? undefined,
    })),
  )
  const amount = computed(() => order.data?.amount ?? order.data?.payableAmount)
  // The first obstacle wins, and an empty string means that none is left. Loading failure comes
  // first, since it would otherwise read as an order without goods.
  const refusal = computed(() => {
    if (order.failed) return '加载失败，请重试'
    if (!rows.value.length) return '暂无可退商品'
    if (!form.reason) return '请选择退款原因'
    return form.description.trim() ? '' : '请填写问题描述'
  })

  const request = (): MallAfterSaleRequest => ({
    order_id: Number(id),
    order_item_id: rows.value[0]?.id,
    type: form.type,
    reason: form.reason,
    description: form.description,
    evidence: form.pictures.map(({ url }) => url),
    items: rows.value.map((row) => ({ id: row.id, num: row.quantity })),
  })

  // Tells whether this application got through. If the order already had an ongoing after-sale
  // when loaded, the flag proves nothing about this one, so the answer is no. Otherwise a fresh
  // reading that shows the flag counts as proof.
  async function hasBegun() {
    if (order.data?.has_ongoing_after_sale) return false
    const { data } = await apiRequest('getMallOrderDetail', { id: id ?? '', noMessage: true })
    return Boolean(data?.has_ongoing_after_sale)
  }

  const submission = useSubmit({
    check: () => refusal.value,
    send: () =>
      takeOwnStep('createMallAfterSale', request(), hasBegun).catch((error) => {
        ignoreApiError(error)
        // This toast would take the place of the server's reason.
        if (!isRefusal(error)) toastError('提交失败')
        return false
      }),
    doneText: '提交成功',
    leaveAfterMs: LEAVE_AFTER_MS,
  })

  return reactive({ order, form, rows, amount, refusal, submission })
}
