/*
 * Builds the labelled rows that show what an order costs and how it is paid. For a preview the way
 * of paying is worked out from the amounts, while an order's rows are picked by its pay method and
 * pay status. Both share the cost rows and differ in how they word shipping. The values are
 * finished texts, so sums have to be done before a row is made.
 */
import type { MedicineOrderRecord, MedicinePayMethod } from '@/api/types/order'
import { asNumber } from '@/utils/loose'
import { preciseCalc, type Yuan } from '@/utils/money'
import { isAnyOf, PayStatus } from './codes'

export interface AmountRow {
  label: string
  value: string
}

/** What the goods cost, and under that how it is paid. */
export interface Amounts {
  costs: AmountRow[]
  payments: AmountRow[]
}

/**
 * A missing amount shows as ￥0.
 */
export const yuan = (amount: Yuan | undefined) => `￥${asNumber(amount)}`
export const row = (label: string, value: string): AmountRow => ({ label, value })
const onDelivery = (order: MedicineOrderRecord) => row('货到付款：', yuan(order.cash_on_delivery_amount))

/**
 * `total_price` already has the discount taken off, so the sale price adds it back: 0.1 and 0.2
 * show as ￥0.3. `preciseCalc` avoids the stray digits of a plain `+`. The shipping text is passed
 * in, as the callers word it differently.
 */
function costRows(order: MedicineOrderRecord, shipping: string) {
  const discount = asNumber(order.premium_reduce_price)
  return [
    row('商品总数', `${order.total_num ?? 0}件`),
    row('销售价', yuan(preciseCalc(asNumber(order.total_price), discount, '+'))),
    row('运 费：', shipping),
    row('优 惠：', discount ? `- ${discount}` : '无'),
    row('总 额：', yuan(order.total_price)),
  ]
}

/**
 * With a total of 100 and an amount of 94, an online part of 94 or 100 is full online payment,
 * while 20 is a deposit.
 */
export function payMode({ online_pay_amount, amount, total_price }: MedicineOrderRecord) {
  const online = asNumber(online_pay_amount)
  // Must come first: with the online part and the amount both 0, the comparison below would call
  // the order paid online.
  if (online <= 0) return 'cod_pay'
  return online === asNumber(amount) || online === asNumber(total_price) ? 'online_pay' : 'deposit_pay'
}

export function previewAmounts(preview: MedicineOrderRecord): Amounts {
  const online = yuan(preview.online_pay_amount)
  const payments = {
    online_pay: [row('应 付：', online)],
    deposit_pay: [row('预 付：', online), onDelivery(preview)],
    cod_pay: [onDelivery(preview)],
  }
  // Only a charge given as the number 0 is called free; a missing one shows as ￥0.
  const shipping = preview.shipping_charges === 0 ? '免运费' : yuan(preview.shipping_charges)
  return { costs: costRows(preview, shipping), payments: payments[payMode(preview)] }
}

/**
 * Lists rows for each pay method, so a method added to the type needs rows in both tables below.
 */
type RowsByMethod = Record<MedicinePayMethod, AmountRow[]>

function paidRows(order: MedicineOrderRecord): RowsByMethod {
  const { pay_status, online_pay_amount, total_price, amount } = order
  // Once the order is fully paid, the prepaid figure is its total, 100 instead of the online 20. A
  // total of 0 or none falls back to `amount`.
  const prepaid = pay_status === PayStatus.paid ? total_price || amount : online_pay_amount
  return {
    online: [row('已 付：', yuan(online_pay_amount))],
    deposit: [row('已预付：', yuan(prepaid)), onDelivery(order)],
    intention_deposit: [row('已付意向金：', yuan(online_pay_amount)), onDelivery(order)],
    cod: [],
  }
}

/**
 * The cash-on-delivery row takes the first of its amounts that is not 0, and shows it without the
 * ￥ of the other rows.
 */
function dueRows(order: MedicineOrderRecord): RowsByMethod {
  const online = yuan(order.online_pay_amount)
  return {
    online: [row('应 付：', online)],
    deposit: [row('预 付：', online), onDelivery(order)],
    intention_deposit: [row('意向金：', online), onDelivery(order)],
    cod: [row('货到付款：', String(order.cash_on_delivery_amount || order.total_price || order.amount || 0))],
  }
}

/**
 * Refunded orders count as paid, since money had come in: they keep their paid rows, and the
 * refund row follows.
 */
export const hasBeenPaid = ({ pay_status }: MedicineOrderRecord) =>
  isAnyOf(pay_status, PayStatus.paid, PayStatus.refunded, PayStatus.partlyRefunded, PayStatus.depositPaid)

/**
 * An empty list for other statuses lets the caller spread the result without a check.
 */
export function refundRows({ pay_status }: MedicineOrderRecord) {
  if (pay_status === PayStatus.refunded) return [row('已退款：', '全部')]
  return pay_status === PayStatus.partlyRefunded ? [row('已退款：', '部份')] : []
}

export function orderAmounts(order: MedicineOrderRecord): Amounts {
  const byMethod = hasBeenPaid(order) ? paidRows : dueRows
  // Without a pay method no payment row is chosen, and only a refund row can appear. The same goes
  // for a paid cash-on-delivery order, whose list is empty.
  const payments = [...((order.pay_method && byMethod(order)[order.pay_method]) || []), ...refundRows(order)]

  // Unlike in the preview, a missing charge counts as free here, just as 0 does.
  const shipping = asNumber(order.shipping_charges) ? yuan(order.shipping_charges) : '包邮'
  return { costs: costRows(order, shipping), payments }
}
