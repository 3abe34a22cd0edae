/*
 * Sets up the payment of a medicine order by its id for `usePayment`: the bill's name, the request
 * for WeChat's record, and a check in which a paid deposit counts as paid.
 */
import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { REFUSED } from '@/features/orders/payment/refusal'
import { usePayment } from '@/features/orders/payment/usePayment'
import { checkOrder } from './checkOrder'
import { isAnyOf, PayStatus } from './codes'

export const useMedicinePayment = (onPaid: (orderId: Id) => unknown) =>
  usePayment(
    (id) => ({
      bill: `medicineOrder:${id}`,
      request: () => apiRequest('payOrder', { id, method: 'app_wechat', noMessageFor: [REFUSED] }),
      isPaid: checkOrder(id, ({ pay_status }) => isAnyOf(pay_status, PayStatus.paid, PayStatus.depositPaid)),
    }),
    onPaid,
  )
