import type { LiveRoomCounters, LiveViewerBlockState } from '@/api/types/live'
import { apiRequest } from '@/common/request'
import { isPresent, unwrapRecord } from '@/utils/loose'
import { readWatchSeconds } from '@/utils/watchSeconds'
import { logFailure } from '@/features/live/room/log'
import { getUserUnionId, isViewerLiveManager, isWechatLoggedIn } from '@/features/live/room/viewer'
import type { HostedRoom } from './room'

/** What the server says of a room and this viewer at the moment of entering. */
export interface ViewerStanding {
  counters?: LiveRoomCounters
  blocked: boolean
  muted: boolean
  /** Seconds that the server has credited already. */
  watchTime?: number
  /** The host page reports the watch time. If false, the viewer page does so once the room goes live. */
  hostReports: boolean
}

async function fetchCounters({ pharmacyId, liveId }: HostedRoom) {
  if (!pharmacyId) return undefined
  const { data } = await apiRequest('liveStreamingWatchCount', { pharmacy_id: pharmacyId, id: liveId })
  return data && [data.watch_count, data.active_count, data.hot_count].every(isPresent) ? data : undefined
}

async function fetchBlockState(room: HostedRoom): Promise<LiveViewerBlockState | undefined> {
  if (!room.pharmacyId || isViewerLiveManager(room.managers)) return undefined
  const { data } = await apiRequest('checkLiveStreamingBlack', {
    pharmacy_id: room.pharmacyId,
    id: room.liveId,
    period_id: room.periodId || undefined,
    union_id: getUserUnionId() || undefined,
  })
  return unwrapRecord(data)
}

export async function fetchWatchTime({ liveId, periodId }: HostedRoom) {
  const { data } = await apiRequest('progressLive', { id: liveId, period_id: periodId, noMessage: true })
  return readWatchSeconds(unwrapRecord(data).watch_time)
}

/** Never rejects: the room opens without whatever could not be asked. */
export async function fetchViewerStanding(room: HostedRoom): Promise<ViewerStanding> {
  const [counters, blockState] = await Promise.all([
    fetchCounters(room).catch(logFailure('liveStreamingWatchCount')),
    fetchBlockState(room).catch(logFailure('checkLiveStreamingBlack')),
  ])
  const blocked = Boolean(blockState?.is_black)
  const hostReports = room.status === 'live' && !blocked && isWechatLoggedIn()
  const watchTime = hostReports ? await fetchWatchTime(room).catch(logFailure('progressLive')) : undefined
  return { counters, blocked, muted: Boolean(blockState?.is_talk_black), watchTime, hostReports }
}
