import { onScopeDispose, reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { CourseRedPacketRecord } from '@/api/types/withdrawal'
import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { usePagedList, type PagedListOptions } from '@/composables/usePagedList'
import { usePageReturn } from '@/composables/usePageShow'
import { usePageTimer } from '@/composables/usePageTimer'
import { withdrawRedPacket } from '@/features/orders/withdrawal/withdrawRedPacket'
import { hideLoading, showLoading } from '@/platform/feedback'

// The server needs a moment before it lists a red packet as withdrawn.
const RELOAD_AFTER_PAYOUT_MS = 1500
const RELOAD_AFTER_TRANSFER_MS = 2000

export type RedPackets = ReturnType<typeof useRedPackets>

/** The user's course red packets of one status. Nothing loads until `list.refresh()` or `list.reload()`. */
export function useRedPackets({ onFailure }: Pick<PagedListOptions, 'onFailure'> = {}) {
  const status = ref<CourseRedPacketRecord['status']>('pending')
  const list = usePagedList((paging) => apiRequest('getRedPacket', { ...paging, status: status.value }), {
    immediate: false,
    onFailure,
  })
  const timers = usePageTimer()
  const leave = useLeave()
  const guard = { on: false, awaitsWechat: false }
  let isWaiting = false

  const reload = () => list.refresh().finally(() => (guard.on = false))

  /** Further taps are ignored until the list has reloaded, since until then it still offers the same red packet. */
  async function withdraw(id: Id) {
    if (guard.on) return
    guard.on = true
    const { outcome } = await withdrawRedPacket('course', id, {
      quietSuccess: true,
      onAnswer: () => (guard.awaitsWechat = true),
    })
    Object.assign(guard, { on: outcome !== 'refused' && outcome !== 'fallback', awaitsWechat: false })

    if (outcome === 'legacy') timers.after(RELOAD_AFTER_PAYOUT_MS, reload)
    if (outcome === 'cancelled' || outcome === 'failed') await reload()
    if (outcome === 'transferred') awaitTransfer()
  }

  /** Shows the overlay until the delayed reload, whose answer hides it. */
  function awaitTransfer() {
    isWaiting = leave.isOnTop()
    if (isWaiting) showLoading()
    timers.after(RELOAD_AFTER_TRANSFER_MS, () => {
      isWaiting = false
      return reload()
    })
  }

  // WeChat does not always report back.
  usePageReturn(() => guard.awaitsWechat && reload())

  onScopeDispose(() => isWaiting && hideLoading())

  return reactive({ status, list, withdraw })
}
