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

interface Options extends Omit<WithdrawalOptions, 'beforeWechat'> {
  /** Brings the screen up to date. Until then it offers the same red packet, so further taps are ignored. */
  reload?: () => unknown
  /** Runs once the money is on its way, which WeChat may report long after the user's return. */
  onWithdrawn?: (outcome: 'legacy' | 'transferred') => unknown
}

/** Withdraws red packets into the user's WeChat wallet, one at a time. */
export function useWithdrawal(kind: RedPacketKind, { reload, onWithdrawn, ...options }: Options = {}) {
  const busy = useBusy()
  const timers = usePageTimer()
  /** Ends the wait for the withdrawal that lies with WeChat. */
  let release: (() => void) | undefined

  const wait = (ms: number) => new Promise<void>((resolve) => timers.after(ms, resolve))

  // Most reports follow soon after the user's return. Without one the screen is free again, but goes on listening.
  usePageReturn(async () => {
    const asked = release
    await wait(REPORT_WITHIN_MS)
    if (!asked || release !== asked) return
    await reload?.()
    asked()
  })

  async function carryOut(id: Id, giveUp: () => void) {
    const withdrawal = await withdrawRedPacket(kind, id, { ...options, beforeWechat: () => (release = giveUp) })
    if (release === giveUp) release = undefined

    const { outcome } = withdrawal
    if (outcome === 'legacy' || outcome === 'transferred') onWithdrawn?.(outcome)
    const delay = RELOAD_AFTER_MS[outcome]
    if (reload && delay !== undefined) {
      if (delay) await wait(delay)
      await reload()
    }
    return withdrawal
  }

  /** Resolves with nothing for an ignored tap, and for a user who is back from WeChat without a report. */
  const withdraw = (id: Id) =>
    busy.run(
      () =>
        new Promise<Withdrawal | undefined>((resolve, reject) =>
          carryOut(id, () => resolve(undefined)).then(resolve, reject),
        ),
    )

  return { busy, withdraw }
}
