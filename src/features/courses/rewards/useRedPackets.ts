import { onScopeDispose, reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { CourseRedPacketRecord } from '@/api/types/withdrawal'
import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { usePagedList, type PagedListOptions } from '@/composables/usePagedList'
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
  let isAsking = false
  let isWaiting = false

  /** Taps count again once the server has answered: WeChat does not always report back. */
  async function withdraw(id: Id) {
    if (isAsking) return
    isAsking = true
    const { outcome } = await withdrawRedPacket('course', id, {
      quietSuccess: true,
      onAnswer: () => (isAsking = false),
    })

    if (outcome === 'legacy') timers.after(RELOAD_AFTER_PAYOUT_MS, list.refresh)
    if (outcome === 'cancelled' || outcome === 'failed') await list.refresh()
    if (outcome === 'transferred') await leave.now(awaitTransfer)
  }

  /** The reload's answer closes the overlay. */
  function awaitTransfer() {
    isWaiting = true
    showLoading()
    timers.after(RELOAD_AFTER_TRANSFER_MS, () => {
      isWaiting = false
      return list.refresh()
    })
  }

  onScopeDispose(() => isWaiting && hideLoading())

  return reactive({ status, list, withdraw })
}
