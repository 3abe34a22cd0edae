import { apiRequest } from '@/common/request'
import { fetchRoomRecord } from '@/features/live/room/roomRequests'
import { log, logFailure } from './log'
import { channelIdOf } from './record'
import type { BroadcastRoom } from './useBroadcastRoom'

// The server opens and closes the live on these two notices. Neither rejects.

export async function notifyOpenLiveObs({ liveId, channelId }: BroadcastRoom) {
  if (!channelId) return log.warn('openLiveObs skipped: missing room_id')
  await apiRequest('openLiveObs', { id: liveId, room_id: channelId, noMessage: true }).catch(logFailure('openLiveObs'))
}

export async function notifyStopLiveObs(room: BroadcastRoom) {
  if (!room.liveId) return log.warn('stopLiveObs skipped: missing live id')
  if (!room.channelId) {
    const record = await fetchRoomRecord(room.bindId, { noMessage: true }).catch(logFailure('getBindLiveInfo'))
    room.channelId ||= channelIdOf(record ?? {})
  }
  if (!room.channelId) log.warn('stopLiveObs without room_id')

  const notice = { id: room.liveId, room_id: room.channelId || undefined, noMessage: true }
  await apiRequest('stopLiveObs', notice).catch(logFailure('stopLiveObs'))
}
