/*
 * Flattens a room's record, its HostedRoom and the viewer's standing into the text parameters that
 * open the viewer page. The live ids come from the room, and isLive follows the room's status,
 * while status passes on the record's own text. Besides its arguments it reads the stored sharer
 * id, the viewer's identity and role and the status bar height, so the result is a snapshot of the
 * moment of the call.
 */
import type { LivePlayerQuery, LiveRoomInfo } from '@/api/types/live'
import { storage } from '@/platform/storage'
import { statusBarHeight } from '@/platform/system'
import { livePictureOf, liveSafetyNotice, scheduledStartOf } from '@/utils/liveRoom'
import { asNumber, asText, firstText, isRecord } from '@/utils/loose'
import { canViewerShareLive, getUserPhone, getUserUnionId, isAdminRole } from '@/features/live/room/viewer'
import type { HostedRoom } from './room'
import type { ViewerStanding } from './standing'

/**
 * A false flag still reaches the page, as "0"; undefined would drop the key instead.
 */
const flag = (value: boolean) => (value ? '1' : '0')
const count = (value: unknown) => String(asNumber(value))

/** The room's context for the viewer page. A key whose value is undefined stays out of the address. */
export function buildHtmlQuery(record: LiveRoomInfo, room: HostedRoom, standing: ViewerStanding): LivePlayerQuery {
  // Counters are undefined when their request failed or was skipped, and the record's figures then
  // stand in. `??` lets a zero through: watch_count 0 beside view_count 12 passes on the 0.
  const { counters, watchTime } = standing
  return {
    title: asText(record.title) || '直播间',
    status: asText(record.status) || 'draft',
    streamUrl: asText(record.play_url),
    avatar: livePictureOf(record),
    viewed: count(counters?.watch_count ?? record.view_count),
    online: count(counters?.active_count ?? record.online_count),
    heat: count(counters?.hot_count ?? record.heat ?? record.hot_score),
    notice: liveSafetyNotice,
    isLive: flag(room.status === 'live'),
    live_id: room.liveId,
    bind_live_id: room.bindId,
    live_managers: JSON.stringify(room.managers),
    viewer_phone: getUserPhone(),
    viewer_union_id: getUserUnionId(),
    viewer_full_manage: flag(isAdminRole()),
    viewer_can_share_live: flag(canViewerShareLive()),
    live_sharer_id: firstText(storage.get('live_sharer_id')) || undefined,
    pharmacy_id: room.pharmacyId || undefined,
    order_pharmacy_id: room.orderPharmacyId || undefined,
    period_id: room.periodId || undefined,
    im_channel_id: room.channelId || undefined,
    streamer: isRecord(record.streamer) ? JSON.stringify(record.streamer) : undefined,
    status_bar_height: statusBarHeight() > 0 ? String(statusBarHeight()) : undefined,
    is_black: flag(standing.blocked),
    is_talk_black: flag(standing.muted),
    watch_report_shell: standing.hostReports ? '1' : undefined,
    initial_watch_time: watchTime?.toString(),
    draft_start_time: scheduledStartOf(record) || undefined,
  }
}
