import { alert } from '@/platform/feedback'
import { useUserStore } from '@/store/user'
import { formatDate } from '@/utils/date'
import { failureText, hasCode, ignoreApiError } from '@/utils/failure'

export const PAYMENT_REFUSED = 401108

/** For the `.catch` of a payment request, which leaves this one refusal unsaid by `noMessageFor`. */
export function explainRefusedPayment(error: unknown): undefined {
  if (!hasCode(error, PAYMENT_REFUSED)) return ignoreApiError(error)

  const time = formatDate(new Date(), 'YYYY-MM-DD HH:mm')
  void alert({ content: `用户${useUserStore().weUserId ?? ''}于${time}支付申请失败，${failureText(error, '')}` })
}
