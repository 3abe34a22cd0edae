import type { Id } from '@/api/types/common'
import { useBusy } from '@/composables/useBusy'
import { useLatest } from '@/composables/useLatest'
import { usePageTimer } from '@/composables/usePageTimer'
import { useWechatTask } from '@/features/orders/wechatTask/useWechatTask'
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

/** Withdraws red packets into the user's WeChat wallet, one at a time and each only once. */
export function useWithdrawal(kind: RedPacketKind, { reload, onWithdrawn, ...options }: Options = {}) {
  const busy = useBusy()
  const timers = usePageTimer()
  const latest = useLatest()
  const transferred = new Map<Id, Withdrawal>()
  let release = () => {}

  const wait = (ms: number) => new Promise<void>((resolve) => timers.after(ms, resolve))

  // Most reports follow soon after the user's return. Without one the screen is free again, but goes on listening.
  const wechatTask = useWechatTask(async () => {
    // Another withdrawal may begin meanwhile, and keeps its own lock.
    const free = release
    await wait(REPORT_WITHIN_MS)
    if (wechatTask.state !== 'asking') return
    await reload?.()
    free()
  })

  async function carryOut(id: Id) {
    const isLatest = latest.begin()
    wechatTask.become('none')
    // The screen still offers what WeChat has transferred if it could not load again. A tap then only makes up for that.
    // What the server pays out by itself is for the server to refuse.
    const earlier = transferred.get(id)
    const withdrawal =
      earlier ?? (await withdrawRedPacket(kind, id, { ...options, beforeWechat: () => wechatTask.become('open') }))
    if (isLatest()) wechatTask.become('none')

    const { outcome } = withdrawal
    if (outcome === 'transferred') transferred.set(id, withdrawal)
    if (outcome === 'legacy' || outcome === 'transferred') onWithdrawn?.(outcome)
    const delay = earlier ? 0 : RELOAD_AFTER_MS[outcome]
    if (reload && delay !== undefined) {
      if (delay) await wait(delay)
      await reload()
    }
    return withdrawal
  }

  /** Resolves with nothing for an ignored tap, and for a user who is back from WeChat without a report. */
  const withdraw = (id: Id) =>
    busy.run(() =>
      Promise.race([carryOut(id), new Promise<undefined>((resolve) => (release = () => resolve(undefined)))]),
    )

  return { busy, withdraw }
}
