import { getCurrentScope } from 'vue'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { createLogger } from '@/utils/logger'
import { asList } from '@/utils/loose'
import { groupByColumn } from './courseContacts'

const log = createLogger('customerService')

async function fetchGroups() {
  try {
    return groupByColumn(asList((await apiRequest('getImlist')).data))
  } catch (error) {
    log.error('获取客服列表失败:', error)
    return []
  }
}

/** The customer's courses by column. A customer without any is sent on to customer service in the web chat. */
export function useCourseContacts() {
  const page = getCurrentScope()
  return useResource(async () => {
    const groups = await fetchGroups()
    if (!groups.length && page?.active) void openWebChat('service', { urlTitle: '咨询客服' })
    return groups
  })
}
