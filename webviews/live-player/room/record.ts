/*
 * Reduces a server record, whose facts may sit under several field names, to the single status, id
 * and start text that the room state takes over.
 */
import type { LiveRoomInfo } from '@/api/types/live'
import { liveStatusOf, referencedId } from '@/utils/liveRoom'
import { asRecord, firstText } from '@/utils/loose'

export { pickLiveRoomInfo as pickLiveInfoPayload } from '@/utils/liveRoom'

export const DEFAULT_TITLE = '直播间'

export const normalizeStatus = (status: unknown) => liveStatusOf(status) || 'draft'

export const isEndedLikeStatus = (status: string) => status === 'ended' || status === 'stopped'

export const pharmacyIdOf = (record: LiveRoomInfo) =>
  referencedId(record.pharmacy_id) || referencedId(asRecord(record).pharmacy)

export function pickDraftStartTimeRaw(record: LiveRoomInfo) {
  const { start_time, unlock_time, live_start_time, scheduled_start_time, live, bind_live } = asRecord(record)
  const nested = [live, bind_live].map(asRecord).flatMap((inner) => [inner.start_time, inner.unlock_time])
  const texts = [start_time, unlock_time, live_start_time, scheduled_start_time, ...nested].map((time) =>
    firstText(time),
  )
  // List order decides, so the record's own fields beat those nested in live and bind_live. With
  // start_time in year 0001 and a usable unlock_time, the unlock time wins.
  return texts.find((text) => text && !text.startsWith('0001')) ?? ''
}
