import { alert } from '@/platform/feedback'
import { useUserStore } from '@/store/user'
import { formatDate } from '@/utils/date'
import { failureText, hasCode, ignoreApiError } from '@/utils/failure'

/** The server may not take money from this user, or pay any out. The requests leave this code unsaid by `noMessageFor`. */
export const REFUSED = 401108

/** Customer service needs the user and the time to look the refusal up. */
export function explainRefusal(step: '支付' | '提现', error: unknown): undefined {
  const time = formatDate(new Date(), 'YYYY-MM-DD HH:mm')
  void alert({ content: `用户${useUserStore().weUserId ?? ''}于${time}${step}申请失败，${failureText(error, '')}` })
}

/** For the `.catch` of a payment request. */
export const explainRefusedPayment = (error: unknown): undefined =>
  hasCode(error, REFUSED) ? explainRefusal('支付', error) : ignoreApiError(error)
