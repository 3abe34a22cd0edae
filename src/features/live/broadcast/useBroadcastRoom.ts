import { computed, onScopeDispose, reactive } from 'vue'
import type { LiveRoomInfo } from '@/api/types/live'
import { apiRequest } from '@/common/request'
import { fetchRoomRecord } from '@/features/live/room/roomRequests'
import { isViewerLiveManager } from '@/features/live/room/viewer'
import { toast } from '@/platform/feedback'
import { ignore } from '@/utils/async'
import { ignoreApiError } from '@/utils/failure'
import { liveStatusOf } from '@/utils/liveRoom'
import { firstText } from '@/utils/loose'
import { logFailure } from './log'
import { findPushUrl, hasEnded, mergeCounters, toRoomFacts, type RoomCounters, type RoomFacts } from './record'

export interface BroadcastRoom extends RoomFacts {
  /** The id by which links name the live. `liveId` is the id of the live itself. */
  bindId: string
  counters: RoomCounters
  loaded: boolean
  /** Never reset, so that a late answer cannot make an ended live run again. */
  ended: boolean
  readonly isManager: boolean
}

export async function fetchPushUrl({ pharmacyId, liveId }: BroadcastRoom) {
  const params = { pharmacy_id: pharmacyId, id: liveId, noMessageFor: ['refused', 'dropped'] as const }
  return findPushUrl(await apiRequest('getOnLineInfo', params))
}

/** Resolves with undefined when the record can't be had, and tells nobody. */
export const fetchQuietly = (bindId: string) => fetchRoomRecord(bindId, { noMessage: true }).catch(ignoreApiError)

/** A live is believed to run unless the server says otherwise. */
export async function isRunning(bindId: string) {
  const record = await fetchQuietly(bindId)
  return !record || liveStatusOf(record.status) === 'live'
}

/** The live's record and figures, as the broadcasting page knows them. */
export function useBroadcastRoom(bindId: string) {
  const room: BroadcastRoom = reactive({
    ...toRoomFacts({}),
    bindId,
    counters: { viewed: 0, online: 0, heat: 0 },
    loaded: false,
    ended: false,
    isManager: computed((): boolean => isViewerLiveManager(room.managers)),
  })
  let gone = false

  async function readCounters() {
    const params = { pharmacy_id: room.pharmacyId, id: room.liveId, noMessage: true }
    const { data } = await apiRequest('liveStreamingWatchCount', params)
    const given = { viewed: data?.watch_count, online: data?.active_count, heat: data?.hot_count }
    room.counters = mergeCounters(room.counters, given)
  }

  async function adopt(record: LiveRoomInfo) {
    const given = { viewed: record.view_count, online: record.online_count, heat: record.heat ?? record.hot_score }
    Object.assign(room, toRoomFacts({ ...record, id: firstText(record.id, bindId) }), {
      counters: mergeCounters(room.counters, given),
      loaded: true,
      ended: room.ended || hasEnded(record),
    })
    if (!room.pharmacyId || gone) return

    await readCounters().catch(ignore)
    // The result is unused: asking makes the server prepare the address. Addresses expire, so going live asks again.
    if (room.isManager && !room.ended && !gone) await fetchPushUrl(room).catch(logFailure('getOnLineInfo'))
  }

  /** Resolves with whether there is a room to join. */
  async function load() {
    const record = await fetchRoomRecord(bindId).catch(ignoreApiError)
    if (record) await adopt(record)
    else if (!gone) toast('加载失败')
    return record !== undefined && !gone
  }

  async function refresh() {
    const record = await fetchQuietly(bindId)
    if (record) await adopt(record)
  }

  onScopeDispose(() => (gone = true))

  return { room, load, refresh }
}
