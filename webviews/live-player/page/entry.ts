/*
 * Reads the query string that the host opens the page with into typed values with defaults.
 * Missing or malformed values do not stop the page: they become an empty text, an empty list, a
 * zero or undefined, depending on the field. The room state starts out from the result.
 */
import type { LiveManager, LivePlayerQuery, LiveStreamer } from '@/api/types/live'
import { asList, asNumber, firstText, isRecord, parseJson } from '@/utils/loose'
import { splitAddress } from '@/utils/url'
import { readWatchSeconds } from '@/utils/watchSeconds'
import { DEFAULT_TITLE, normalizeStatus } from '../room/record'

/** What the host knew when it opened the page. It never changes; the present is in `RoomState`. */
export type LivePlayerEntry = Readonly<ReturnType<typeof readLivePlayerQuery>>

export function readLivePlayerQuery(search: string) {
  const query: Partial<Record<keyof LivePlayerQuery, string>> = splitAddress(search).query
  // A blacklisted viewer gets no stream address and no live flag, whatever the query says:
  // `streamUrl=a.flv` with `is_black=1` yields an empty address.
  const isBlack = query.is_black === '1'
  const streamer = parseJson(query.streamer)

  // `||` replaces an empty text by the default, as for the title and the counts, while `??` lets
  // an empty text stand. Flags are true only for `1`, so `true` counts as false.
  return {
    title: query.title || DEFAULT_TITLE,
    status: normalizeStatus(query.status),
    streamUrl: isBlack ? '' : (query.streamUrl ?? ''),
    isLive: !isBlack && query.isLive === '1',
    avatar: query.avatar ?? '',
    viewed: query.viewed || '0',
    online: query.online || '0',
    heat: query.heat || '0',
    notice: query.notice ?? '',
    streamer: isRecord(streamer) ? (streamer as LiveStreamer) : undefined,
    managers: asList(parseJson(query.live_managers)).filter(isRecord) as LiveManager[],
    draftStartTime: firstText(query.draft_start_time),
    statusBarHeight: asNumber(query.status_bar_height),

    liveId: firstText(query.live_id),
    bindLiveId: firstText(query.bind_live_id, query.live_id),
    imChannelId: firstText(query.im_channel_id),
    pharmacyId: firstText(query.pharmacy_id),
    orderPharmacyId: firstText(query.order_pharmacy_id),
    periodId: firstText(query.period_id),
    sharerId: firstText(query.live_sharer_id),

    viewerPhone: query.viewer_phone ?? '',
    viewerUnionId: firstText(query.viewer_union_id),
    viewerFullManage: query.viewer_full_manage === '1',
    viewerCanShareLive: query.viewer_can_share_live === '1',
    isBlack,
    isTalkBlack: query.is_talk_black === '1',

    hostReportsWatch: query.watch_report_shell === '1',
    initialWatchTime: readWatchSeconds(query.initial_watch_time),
  }
}
