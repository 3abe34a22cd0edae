/*
 * Pays a medicine order through the shared `pay`, with `payOrder` supplying WeChat's record.
 */
import type { Id } from '@/api/types/common'
import type { WechatPayMethod } from '@/api/types/payment'
import { apiRequest } from '@/common/request'
import { pay } from '@/features/orders/payment/pay'
import { isAnyOf, PayStatus } from './codes'

export const payMedicineOrder = (id: Id, method: WechatPayMethod = 'app_wechat') =>
  pay({
    request: () => apiRequest('payOrder', { id, method }),
    async isPaid() {
      const { data } = await apiRequest('getOrderDetail', { id, noMessage: true })
      // A paid deposit counts too, so an order with only that settled is not charged again here.
      return isAnyOf(data?.pay_status, PayStatus.paid, PayStatus.depositPaid)
    },
  })
