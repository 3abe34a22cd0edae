import { storage } from '@/platform/storage'
import { firstText } from '@/utils/loose'
import { withQuery } from '@/utils/url'
import { log } from '@/features/live/room/log'
import { LIVE_VIEWER_PATH } from '@/features/live/room/paths'

const KEYS = ['live_id', 'sharer_id', 'skip_live_bind', 'watch_only', 'campPeriod'] as const

export type LiveShellQuery = Partial<Record<(typeof KEYS)[number], string>>

/** What the link to the host page asks for. */
export interface LiveEntry {
  bindId: string
  /** Staff open rooms without being bound to a sharer. */
  skipBind: boolean
  /** The broadcaster watches their own room. */
  watchOnly: boolean
  /** Leads back here after the WeChat binding. */
  selfPath: string
}

export function readEntry(query: LiveShellQuery): LiveEntry {
  const given = Object.fromEntries(KEYS.map((key) => [key, firstText(query[key]) || undefined]))
  return {
    bindId: firstText(query.live_id),
    skipBind: query.skip_live_bind === '1',
    watchOnly: query.watch_only === '1',
    selfPath: withQuery(LIVE_VIEWER_PATH, given),
  }
}

/** Orders and complaints made from the room read who shared it from storage. */
export function rememberLink({ live_id, sharer_id, campPeriod }: LiveShellQuery) {
  try {
    // Whoever follows a link that is shared from this room must not land in the camp period of another live.
    if (firstText(storage.get('live_id')) !== firstText(live_id)) storage.remove('live_campPeriod')
    storage.set('live_id', firstText(live_id))
    if (firstText(sharer_id)) storage.set('live_sharer_id', firstText(sharer_id))
    if (firstText(campPeriod)) storage.set('live_campPeriod', firstText(campPeriod))
  } catch (error) {
    log.warn('link not stored', error)
  }
}
