import { ignore } from '@/utils/async'
import { createTimers } from '@/utils/timers'

const POLL_MS = 1000
const MAX_POLLS = 20

/**
 * WeChat tells the server of a payment a little later than the phone. A slow answer does not delay the next poll. The
 * polls outlive the page and end when nobody awaits the payment any more. Undefined: the server was out of reach.
 */
export function waitForPayment(isPaid: () => Promise<boolean>, isAwaited: () => boolean) {
  return new Promise<boolean | undefined>((resolve) => {
    let polls = 0
    const stop = createTimers().every(POLL_MS, async () => {
      if (!isAwaited()) return end()
      polls++
      const paid = await isPaid().catch(ignore)
      if (paid || polls >= MAX_POLLS) end(paid)
    })

    function end(paid?: boolean) {
      stop()
      resolve(paid)
    }
  })
}
