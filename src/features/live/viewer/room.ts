/*
 * Reduces a room's record to the ids, status and managers that the host page works with, and tells
 * from the raw record whether an encoder feeds the room.
 */
import type { LiveManager, LiveRoomInfo } from '@/api/types/live'
import { liveStatusOf, referencedId } from '@/utils/liveRoom'
import { asList, firstText } from '@/utils/loose'

/** What the host page keeps of a room's record. An id that is missing is "". */
export interface HostedRoom {
  /** The entity live id. */
  liveId: string
  /**
   * The id that the caller opened the room by; it also serves as liveId when the record has no id.
   */
  bindId: string
  channelId: string
  pharmacyId: string
  orderPharmacyId: string
  periodId: string
  status: string
  managers: LiveManager[]
}

export const toHostedRoom = (record: LiveRoomInfo, bindId: string): HostedRoom => ({
  liveId: firstText(record.id, bindId),
  bindId,
  channelId: firstText(record.room_id),
  pharmacyId: referencedId(record.pharmacy_id),
  orderPharmacyId: referencedId(record.order_pharmacy_id),
  periodId: firstText(record.period_id),
  status: liveStatusOf(record.status),
  managers: asList(record.live_managers),
})

export function isFedByEncoder({ enable_obs, enableObs }: LiveRoomInfo) {
  // The first spelling wins unless it is null or undefined, so enable_obs false outweighs
  // enableObs true.
  const flag = enable_obs ?? enableObs
  return flag === true || ['1', 'true', 'yes'].includes(firstText(flag).toLowerCase())
}
