import { apiRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { useResource } from '@/composables/useResource'
import { useTicks } from '@/composables/useTicks'

/** The pharmacy's tags, which always come whole. With a first search text, even an empty one, the server searches. */
export function useTagList(search?: string) {
  const list = usePagedList(() => apiRequest('labelList', { search }), { pageSize: Infinity, onReturn: 'load' })
  const ticks = useTicks(() => list.rows)

  function searchFor(text: string) {
    search = text
    ticks.clear()
    return list.reload()
  }

  return { list, ticks, searchFor }
}

/** One tag with its members, loaded again whenever its page comes back. */
export function useTag(id?: string) {
  return useResource(async () => (id ? (await apiRequest('labelDetail', { id })).data : null), { onReturn: 'load' })
}
