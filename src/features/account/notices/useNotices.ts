import { onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import type { PageParams } from '@/api/types/common'
import type { Notice } from '@/api/types/notice'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { usePagedList } from '@/composables/usePagedList'
import { useResource } from '@/composables/useResource'
import { createSceneCode, JUMPER_PAGE } from '@/features/sharing/share/sceneCodes'
import { toPath } from '@/platform/navigation'
import { whileHere } from '@/platform/whileHere'
import { ignoreApiError } from '@/utils/failure'
import { asNumber } from '@/utils/loose'
import { idsQuery } from '@/utils/url'
import { noticeTarget } from './targets'

async function markRead(notices: Notice[]) {
  const ids = notices.filter((notice) => !notice.is_read).map(({ id }) => id)
  if (ids.length) await apiRequest('readMessage', { _url: idsQuery(ids) })
}

async function open(notice: Notice) {
  const target = noticeTarget(notice)
  if (!target) return
  if ('path' in target) return toPath(target.path, target.query)
  const scene = await whileHere(createSceneCode(target.scene, { is_new: true }))
  if (scene) await toPath(`/${JUMPER_PAGE}`, { scene })
}

export function useNotices() {
  const tab = ref<'unread' | 'read'>('unread')
  const unreadCount = useResource(async () => (await apiRequest('getMessageCount')).data, { immediate: false })
  const notices = usePagedList(fetchPage, { pageSize: 30, endBy: 'emptyPage', idOf: ({ id }) => id })
  const busy = useBusy()

  const tabs = computed(() => [
    { label: '未读消息', value: 'unread' as const, badge: asNumber(unreadCount.data) },
    { label: '已读消息', value: 'read' as const },
  ])

  async function fetchPage(paging: PageParams) {
    const answer = await apiRequest('getMessage', { is_read: tab.value === 'read', ...paging })
    void unreadCount.load()
    return answer
  }

  async function remove(notice: Notice) {
    await markRead([notice])
    await apiRequest('delMessage', { id: notice.id })
    void notices.reload()
  }

  onUnload(() => markRead(notices.rows).catch(ignoreApiError))

  return {
    tab,
    tabs,
    notices,
    open: (notice: Notice) => busy.run(() => open(notice)),
    remove: (notice: Notice) => busy.run(() => remove(notice)),
  }
}
