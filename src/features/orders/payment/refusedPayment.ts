import { tellFailure } from '@/common/request/report'
import { alert } from '@/platform/feedback'
import { useUserStore } from '@/store/user'
import { formatDate } from '@/utils/date'
import { failureText, hasCode } from '@/utils/failure'

const PAYMENT_REFUSED = 401108

/** For the `.catch` of a payment request: the request function leaves this one refusal to its caller. */
export function explainRefusedPayment(error: unknown): undefined {
  if (!hasCode(error, PAYMENT_REFUSED)) return tellFailure(error)

  const time = formatDate(new Date(), 'YYYY-MM-DD HH:mm')
  void alert({ content: `用户${useUserStore().weUserId ?? ''}于${time}支付申请失败，${failureText(error, '')}` })
}
