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
    immediate: false,
    onFailure,
  })
  const page = useLeave()
  const { withdraw } = useWithdrawal('course', {
    reload: list.refresh,
    // The reload's answer hides it.
    showSuccess: () => page.isOnTop() && showLoading(),
  })

  onScopeDispose(hideLoading)

  return reactive({ status, list, withdraw })
}
