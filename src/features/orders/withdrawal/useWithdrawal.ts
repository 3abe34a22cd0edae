import type { Id } from '@/api/types/common'
import { useBusy } from '@/composables/useBusy'
import { usePageReturn } from '@/composables/usePageShow'
import { usePageTimer } from '@/composables/usePageTimer'
import { withdrawRedPacket, type RedPacketKind, type Withdrawal, type WithdrawalOptions } from './withdrawRedPacket'

/** How long the server takes to book a withdrawal, by outcome. Other outcomes change nothing. */
const RELOAD_AFTER_MS: Partial<Record<Withdrawal['outcome'], number>> = {
  legacy: 1500,
  transferred: 2000,
  cancelled: 0,
  failed: 0,
}
const REPORT_WITHIN_MS = 2000

interface Options extends WithdrawalOptions {
  /** Brings the screen up to date. Until then it offers the same red packet, so further taps are ignored. */
  reload?: () => unknown
}

/** Withdraws red packets into the user's WeChat wallet, one at a time. */
export function useWithdrawal(kind: RedPacketKind, { reload, ...options }: Options = {}) {
  const busy = useBusy()
  const timers = usePageTimer()
  let awaitsWechat = false
  let giveUp = () => {}

  const wait = (ms: number) => new Promise<void>((resolve) => timers.after(ms, resolve))

  /** Resolves with nothing for an ignored tap, and for a user who is back from WeChat without a report. */
  const withdraw = (id: Id) =>
    busy.run(async () => {
      const withdrawal = await Promise.race([
        withdrawRedPacket(kind, id, { ...options, onHandOver: () => (awaitsWechat = true) }),
        new Promise<undefined>((resolve) => (giveUp = () => resolve(undefined))),
      ])
      awaitsWechat = false
      timers.clear()

      const delay = withdrawal ? RELOAD_AFTER_MS[withdrawal.outcome] : 0
      if (reload && delay !== undefined) {
        if (delay) await wait(delay)
        await reload()
      }
      return withdrawal
    })

  // WeChat does not always report back. A report that does come follows soon after the user's return.
  usePageReturn(() => awaitsWechat && timers.after(REPORT_WITHIN_MS, giveUp))

  return { busy, withdraw }
}
