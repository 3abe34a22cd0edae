/*
 * Words a sales order's payment and its representative for display.
 */
import type { Id } from '@/api/types/common'
import type { SalesOrderRecord } from '@/api/types/sales'
import { asNumber, sameId } from '@/utils/loose'
import { preciseCalc } from '@/utils/money'

export function paymentText({ amount, online_pay_amount, cash_on_delivery }: SalesOrderRecord) {
  const [total, prepaid] = [asNumber(amount), asNumber(online_pay_amount)]
  // Comes before the comparison with the total, so an order of 0 with cash on delivery is not
  // called prepaid.
  if (cash_on_delivery && prepaid === 0) return '货到付款'
  if (!cash_on_delivery || prepaid === total) return '全额预付'
  // With 100.3 in total and 30.1 prepaid, 70.2 is left to collect.
  return `已预付金：${prepaid}元 + 货到付款：${preciseCalc(total, prepaid, '-')}元`
}

export function representativeText({ customer_service, marketing_manager }: SalesOrderRecord, ownPhoneUserId?: Id) {
  const isOwn = sameId(marketing_manager?.phone_user_id, ownPhoneUserId)
  // A customer service name wins even over the user's own order; an empty one falls through to the
  // manager.
  return customer_service?.name || (isOwn ? '自己' : marketing_manager?.name)
}
