import type { Id } from '@/api/types/common'
import type { SalesOrderRecord } from '@/api/types/sales'
import { sameId } from '@/utils/loose'
import { preciseCalc } from '@/utils/money'

export function paymentText({ amount = 0, online_pay_amount: prepaid = 0, cash_on_delivery }: SalesOrderRecord) {
  if (cash_on_delivery && prepaid === 0) return '货到付款'
  if (!cash_on_delivery || prepaid === amount) return '全额预付'
  return `已预付金：${prepaid}元 + 货到付款：${preciseCalc(amount, prepaid, '-')}元`
}

export function representativeText({ customer_service, marketing_manager }: SalesOrderRecord, ownPhoneUserId?: Id) {
  const isOwn = sameId(marketing_manager?.phone_user_id, ownPhoneUserId)
  return customer_service?.name || (isOwn ? '自己' : marketing_manager?.name)
}
