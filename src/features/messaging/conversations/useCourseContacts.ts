import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { useResourceOnce } from '@/composables/useResource'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { createLogger } from '@/utils/logger'
import { asList } from '@/utils/loose'
import { groupByColumn } from './courseContacts'

const log = createLogger('customerService')

const openService = () => openWebChat('service', { urlTitle: '咨询客服' })

/** The customer's courses by column. Without any, or when they fail to load, the web chat's customer service opens. */
export function useCourseContacts() {
  const page = useLeave()

  async function fetchGroups() {
    const groups = groupByColumn(asList((await apiRequest('getImlist')).data))
    if (!groups.length) void page.now(openService)
    return groups
  }

  return useResourceOnce(fetchGroups, {
    onFailure(error) {
      log.error('获取客服列表失败:', error)
      void page.now(openService)
    },
  })
}
