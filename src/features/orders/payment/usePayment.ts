/*
 * Follows one order at a time: `take` sets the id and pays at once, and an unpaid or failed try
 * leaves the task open, so that `findPayment` runs at the next return.
 */
import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import { useWechatTask } from '@/features/orders/wechatTask/useWechatTask'
import { findPayment, pay, type Payment } from './pay'

/** Pays a page's orders through WeChat. `onPaid` follows a payment however late it arrives. */
export function usePayment(paymentOf: (orderId: Id) => Payment, onPaid: (orderId: Id) => unknown) {
  const orderId = ref<Id>('')
  const wechatTask = useWechatTask(
    () => findPayment(paymentOf(orderId.value).isPaid),
    () => onPaid(orderId.value),
  )

  const isPaid = (id: Id) => id === orderId.value && wechatTask.state === 'settled'

  async function take(id: Id) {
    let paid = false
    orderId.value = id
    // Cancels a question still out for the previous order; its answer would otherwise reach
    // `onPaid` with the new id.
    wechatTask.become('none')
    try {
      paid = await pay(paymentOf(id))
    } finally {
      wechatTask.become(paid ? 'settled' : 'open')
    }
    if (paid) await onPaid(id)
  }

  return { isPaid, take }
}
