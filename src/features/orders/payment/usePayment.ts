import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import { useHandOver } from '@/features/orders/handOver/useHandOver'
import { findPayment, pay, type Payment } from './pay'

/** Pays a page's orders through WeChat. `onPaid` follows a payment however late it arrives. */
export function usePayment(paymentOf: (orderId: Id) => Payment, onPaid: (orderId: Id) => unknown) {
  const orderId = ref<Id>('')
  const handOver = useHandOver(
    () => findPayment(paymentOf(orderId.value).isPaid),
    () => onPaid(orderId.value),
  )

  const isPaid = (id: Id) => id === orderId.value && handOver.state === 'settled'

  async function take(id: Id) {
    let paid = false
    orderId.value = id
    handOver.become('none')
    try {
      paid = await pay(paymentOf(id))
    } finally {
      handOver.become(paid ? 'settled' : 'open')
    }
    if (paid) await onPaid(id)
  }

  return { isPaid, take }
}
