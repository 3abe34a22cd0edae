import type { Id } from '@/api/types/common'
import { tryRequest } from '@/common/request'
import { createTimers } from '@/utils/timers'

const POLL_MS = 1000
const MAX_POLLS = 20

export type PaymentNews = 'paid' | 'unpaid' | 'unreachable' | 'given up'

/**
 * WeChat tells the server of a payment a little later than the phone. A slow answer does not delay the next poll. The
 * polls outlive the page and end when nobody awaits the payment any more.
 */
export function waitForPayment(recordId: Id, isAwaited: () => boolean) {
  return new Promise<PaymentNews>((resolve) => {
    let polls = 0
    const stop = createTimers().every(POLL_MS, async () => {
      if (!isAwaited()) return end('given up')
      polls++
      const answer = await tryRequest('getConsultingRecordDetail', { id: recordId, t: Date.now(), noMessage: true })
      if (answer?.data?.is_pay) end('paid')
      else if (polls >= MAX_POLLS) end(answer ? 'unpaid' : 'unreachable')
    })

    function end(news: PaymentNews) {
      stop()
      resolve(news)
    }
  })
}
