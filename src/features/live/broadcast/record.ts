/*
 * Reads loosely shaped server answers into the plain values that the broadcasting page keeps.
 * Nothing here holds state or sends a request: a caller passes in a record or an answer and stores
 * the result itself.
 */
import type { LiveRoomInfo } from '@/api/types/live'
import { livePictureOf, liveStatusOf, pickLiveRoomInfo, referencedId } from '@/utils/liveRoom'
import { asList, asNumber, asRecord, firstText, isPresent } from '@/utils/loose'

export type RoomFacts = ReturnType<typeof toRoomFacts>

export interface RoomCounters {
  viewed: number
  online: number
  heat: number
}

export const channelIdOf = (record: LiveRoomInfo) =>
  firstText(record.room_id, record.live_room_id, record.im_room_id, record.group_id)

export const hasEnded = (record: LiveRoomInfo) => ['ended', 'stopped'].includes(liveStatusOf(record.status))

/** What the broadcasting page keeps of a live's record. An id that is missing is "". */
export function toRoomFacts(record: LiveRoomInfo) {
  // Also the last resort for the anchor's name below, when the record has none of the masked
  // phones.
  const title = firstText(record.title, '直播间')
  return {
    liveId: firstText(record.id),
    pharmacyId: referencedId(record.pharmacy_id),
    periodId: firstText(record.period_id),
    channelId: channelIdOf(record),
    managers: asList(record.live_managers),
    title,
    avatar: livePictureOf(record),
    anchor: firstText(record.phone_mask, record.anchor_phone_mask, record.mask_phone, record.speaker_phone_mask, title),
  }
}

/** A missing figure keeps its former value. */
export function mergeCounters(former: RoomCounters, given: Record<keyof RoomCounters, unknown>): RoomCounters {
  const figure = (name: keyof RoomCounters) => (isPresent(given[name]) ? asNumber(given[name]) : former[name])
  return { viewed: figure('viewed'), online: figure('online'), heat: figure('heat') }
}

export function findPushUrl(answer: unknown) {
  // Steps into data, or stays at the answer itself when data is null or missing. For {data: {data:
  // {push_url}}} outer is the inner {data: {push_url}}, so the third candidate below finds the
  // address.
  const outer = asRecord(asRecord(answer).data ?? answer)
  return firstText(pickLiveRoomInfo(answer).push_url, outer.push_url, asRecord(outer.data).push_url)
}
