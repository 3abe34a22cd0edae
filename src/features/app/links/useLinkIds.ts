import { usePageReturn } from '@/composables/usePageShow'
import { storage } from '@/platform/storage'
import { firstText } from '@/utils/loose'

export type LinkIds = ReturnType<typeof useLinkIds>

/**
 * The ids of the link that opened the page of a live or a lesson: from its query, or else from where its opener has
 * stored them. They are the page's own, since a link that is followed from here replaces the stored ones. At each return
 * they are stored again, for the complaints and the orders that begin here.
 */
export function useLinkIds(query: Partial<Record<'live_id' | 'sharer_id' | 'campPeriod', string>>) {
  const stored = firstText(storage.get('live_id'))
  const live_id = firstText(query.live_id, stored)
  const ids = {
    live_id,
    live_sharer_id: firstText(query.sharer_id, storage.get('live_sharer_id')),
    // The stored period may be that of another live, in which nobody who comes by a share from here must be counted.
    live_campPeriod: firstText(query.campPeriod, live_id === stored && storage.get('live_campPeriod')),
    live_scene: firstText(storage.get('live_scene')),
  }

  function remember() {
    for (const key of Object.keys(ids) as (keyof typeof ids)[]) {
      if (ids[key]) storage.set(key, ids[key])
      else storage.remove(key)
    }
  }

  remember()
  usePageReturn(remember)
  return ids
}
