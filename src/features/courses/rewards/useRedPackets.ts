/*
 * Pairs a paged list of red packets with the withdrawal of one of them. After a successful
 * withdrawal an overlay covers the page until the list has been refreshed.
 */
import { reactive, ref } from 'vue'
import type { CourseRedPacketRecord } from '@/api/types/withdrawal'
import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { usePagedList, type PagedListOptions } from '@/composables/usePagedList'
import { useWithdrawal } from '@/features/orders/withdrawal/useWithdrawal'
import { withLoading } from '@/platform/withLoading'
import { ignore } from '@/utils/async'

export type RedPackets = ReturnType<typeof useRedPackets>

/** The user's course red packets of one status. Nothing loads until `list.refresh()` or `list.reload()`. */
export function useRedPackets({ onFailure }: Pick<PagedListOptions, 'onFailure'> = {}) {
  // Read at each request, so a new status applies from the next load on.
  const status = ref<CourseRedPacketRecord['status']>('pending')
  const list = usePagedList((paging) => apiRequest('getRedPacket', { ...paging, status: status.value }), {
    idOf: ({ id }) => id,
    immediate: false,
    onFailure,
  })
  // Ties the overlay to the page. `showSuccess` stores the function that ends it in `uncover`, and
  // `reload` reads that variable when it is called, so the overlay must be up before the reload
  // starts. A failed refresh takes it down as well.
  const page = useLeave()
  let uncover: () => void = ignore
  const { withdraw } = useWithdrawal('course', {
    showSuccess: () => page.now(() => void withLoading(() => new Promise<void>((resolve) => (uncover = resolve)))),
    reload: () => list.refresh().finally(uncover),
  })

  return reactive({ status, list, withdraw })
}
