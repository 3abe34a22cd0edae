import { onScopeDispose, reactive, ref } from 'vue'
import type { CourseRedPacketRecord } from '@/api/types/withdrawal'
import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { usePagedList, type PagedListOptions } from '@/composables/usePagedList'
import { useWithdrawal } from '@/features/orders/withdrawal/useWithdrawal'
import { hideLoading, showLoading } from '@/platform/feedback'

export type RedPackets = ReturnType<typeof useRedPackets>

/** The user's course red packets of one status. Nothing loads until `list.refresh()` or `list.reload()`. */
export function useRedPackets({ onFailure }: Pick<PagedListOptions, 'onFailure'> = {}) {
  const status = ref<CourseRedPacketRecord['status']>('pending')
  const list = usePagedList((paging) => apiRequest('getRedPacket', { ...paging, status: status.value }), {
    idOf: ({ id }) => id,
    immediate: false,
    onFailure,
  })
  const page = useLeave()
  let isCovered = false
  const { withdraw } = useWithdrawal('course', {
    showSuccess() {
      isCovered = page.isOnTop()
      if (isCovered) showLoading()
    },
    reload() {
      isCovered = false
      return list.refresh() // Its answer takes the overlay down.
    },
  })

  onScopeDispose(() => isCovered && hideLoading())

  return reactive({ status, list, withdraw })
}
