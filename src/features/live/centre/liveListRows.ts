/*
 * Turns a live record from the server into the row that a list shows. The kind is decided by
 * kindOf, which tries the ordered status patterns first and looks at the start time only when none
 * of them fits.
 */
import type { BoundLiveRecord } from '@/api/types/liveCentre'
import { defaultLiveCoverUrl } from '@/features/sharing/share/defaultPictures'
import { formatTime, parseServerTime } from '@/utils/date'
import { asText, firstText } from '@/utils/loose'

export type LiveListKind = 'live' | 'upcoming' | 'ended'
export type LiveListRow = ReturnType<typeof toLiveListRow>

/** The first match decides. The bare word "直播" comes late, as "直播已结束" holds it too. */
const KIND_RULES: [RegExp, LiveListKind][] = [
  [/进行中|未结束/, 'live'],
  [/未开播|未开始|待开播|预告/, 'upcoming'],
  [/已结束|回放可用/, 'ended'],
  [/直播|^(live|in_progress|streaming|playing|broadcast)$/i, 'live'],
  [/^(ended|stopped|finished|complete|completed)$/i, 'ended'],
  [/^(draft|scheduled|pending|waiting|not_started|upcoming|preview)$/i, 'upcoming'],
]

/**
 * For example, "直播未开始" is upcoming, as the rule for "未开始" stands before the one for "直播".
 */
export function kindOf(status: string, start: unknown): LiveListKind {
  const named = KIND_RULES.find(([pattern]) => pattern.test(status.trim()))
  // Reached by a status that no rule knows, an empty one included. A start later than now means
  // upcoming. Where parseServerTime gives nothing, 0 stands in, so the live counts as ended.
  return named?.[1] ?? ((parseServerTime(start) ?? 0) > Date.now() ? 'upcoming' : 'ended')
}

export function toLiveListRow(row: BoundLiveRecord) {
  const start = row.unlock_time ?? row.start_time
  const [column, period] = [asText(row.column_name), asText(row.period_name)]
  return {
    bindId: firstText(row.bind_id),
    cover: firstText(row.live_cover ?? row.cover, defaultLiveCoverUrl),
    name: asText(row.live_name ?? row.title),
    kind: kindOf(asText(row.live_status ?? row.status), start),
    startText: formatTime(start, 4),
    description:
      asText(row.live_desc ?? row.description) || (column ? `由${column}带来的健康科普直播` : '健康科普直播'),
    binding: [column && `栏目：${column}`, period && `营期：${period}`],
    pushUrl: firstText(row.push_url),
  }
}
