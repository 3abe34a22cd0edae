/*
 * Builds the cost and payment rows of a store order. `storeAmounts` puts the method of payment
 * among the costs, and `paymentRows` picks its rows by whether the order has been paid and by its
 * pay mode, with any refund rows after them.
 */
import type { MedicineOrderRecord } from '@/api/types/order'
import { hasBeenPaid, payMode, refundRows, row, yuan, type Amounts } from '@/features/orders/medicineOrders/amounts'
import { PayStatus } from '@/features/orders/medicineOrders/codes'
import { asNumber } from '@/utils/loose'
import { preciseCalc } from '@/utils/money'

function methodRows({ amount, online_pay_amount, cash_on_delivery }: MedicineOrderRecord) {
  const online = asNumber(online_pay_amount)
  // For an order of 100 with cash on delivery, 0 online reads 货到付款, 100 online reads 全额预付, and 20
  // online is a deposit with its own row.
  if (cash_on_delivery && online === 0) return [row('付款方式', '货到付款')]
  if (!cash_on_delivery || online === asNumber(amount)) return [row('付款方式', '全额预付')]
  return [row('付款方式', '预付金 + 货到付款'), row('预付金额', yuan(online))]
}

function paymentRows(order: MedicineOrderRecord) {
  const { online_pay_amount: online, cash_on_delivery_amount: onDelivery, pay_status } = order
  const total = order.total_price || order.amount
  const paid = {
    online_pay: [row('已 付：', yuan(online))],
    deposit_pay: [row('已 付：', yuan(pay_status === PayStatus.paid ? total : online))],
    cod_pay: [],
  }
  const due = {
    online_pay: [row('应 付：', yuan(online))],
    deposit_pay: [row('预 付：', yuan(online)), row('货到付款：', yuan(onDelivery))],
    cod_pay: [row('货到付款：', yuan(onDelivery || total))],
  }
  return (hasBeenPaid(order) ? paid : due)[payMode(order)]
}

export function storeAmounts(order: MedicineOrderRecord): Amounts {
  // The amount already has the discount taken off, so the sale price adds it back: amount 90 with
  // discount 10 shows 100, then - 10, then 90.
  const discount = asNumber(order.premium_reduce_price)
  return {
    costs: [
      row('商品总数', `${order.item_num ?? 0}件`),
      ...methodRows(order),
      row('销售价', yuan(preciseCalc(asNumber(order.amount), discount, '+'))),
      row('运 费：', yuan(order.shipping_charges)),
      row('优 惠：', discount ? `- ${yuan(discount)}` : '无'),
      row('总 额：', yuan(order.amount)),
    ],
    payments: [...paymentRows(order), ...refundRows(order)],
  }
}
