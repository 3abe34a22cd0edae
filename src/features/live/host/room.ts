/*
 * Reduces a room's record to the ids, status and managers that the host needs, and tells whether
 * the room's picture comes from an encoder.
 */
import type { LiveManager, LiveRoomInfo } from '@/api/types/live'
import { liveStatusOf } from '@/utils/liveRoom'
import { asList, firstText, isRecord } from '@/utils/loose'

/** What the host page keeps of a room's record. An id that is missing is "". */
export interface HostedRoom {
  /** The entity live id. */
  liveId: string
  bindId: string
  channelId: string
  pharmacyId: string
  orderPharmacyId: string
  periodId: string
  status: string
  managers: LiveManager[]
}

/**
 * A pharmacy may come as a bare id or as a record that holds one; both give the id as text.
 */
const idOf = (value: unknown) => firstText(isRecord(value) ? value.id : value)

export const toHostedRoom = (record: LiveRoomInfo, bindId: string): HostedRoom => ({
  liveId: firstText(record.id, bindId),
  bindId,
  channelId: firstText(record.room_id),
  pharmacyId: idOf(record.pharmacy_id),
  orderPharmacyId: idOf(record.order_pharmacy_id),
  periodId: firstText(record.period_id),
  status: liveStatusOf(record.status),
  managers: asList(record.live_managers),
})

export function isFedByEncoder({ enable_obs, enableObs }: LiveRoomInfo) {
  // An enable_obs of false settles the matter; enableObs is read only when the first is null or
  // undefined.
  const flag = enable_obs ?? enableObs
  // The flag may be a boolean or a text in either case: "Yes" is lowered to "yes" and counts,
  // while a missing flag does not.
  return flag === true || ['1', 'true', 'yes'].includes(firstText(flag).toLowerCase())
}
