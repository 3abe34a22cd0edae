import { useLinkIds, type LinkIds } from '@/features/app/links/useLinkIds'
import { firstText } from '@/utils/loose'
import { withQuery } from '@/utils/url'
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
  link: LinkIds
}

export function useEntry(query: LiveShellQuery): LiveEntry {
  const given = Object.fromEntries(KEYS.map((key) => [key, firstText(query[key]) || undefined]))
  return {
    bindId: firstText(query.live_id),
    skipBind: query.skip_live_bind === '1',
    watchOnly: query.watch_only === '1',
    selfPath: withQuery(LIVE_VIEWER_PATH, given),
    link: useLinkIds(query),
  }
}
