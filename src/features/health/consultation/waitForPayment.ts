import type { Id } from '@/api/types/common'
import { tryRequest } from '@/common/request'
import type { Timers } from '@/utils/timers'

const POLL_MS = 1000
const MAX_POLLS = 20

export type PaymentNews = 'paid' | 'unpaid' | 'unreachable'

/** WeChat tells the server of a payment a little later than the phone. A slow answer does not delay the next poll. */
export function waitForPayment(recordId: Id, timers: Timers) {
  return new Promise<PaymentNews>((resolve) => {
    let polls = 0
    const stop = timers.every(POLL_MS, async () => {
      polls++
      const answer = await tryRequest('getConsultingRecordDetail', { id: recordId, t: Date.now() })
      const isPaid = answer?.data?.is_pay
      if (!isPaid && polls < MAX_POLLS) return
      stop()
      if (isPaid) resolve('paid')
      else resolve(answer ? 'unpaid' : 'unreachable')
    })
  })
}
