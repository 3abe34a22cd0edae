import type { LiveManager, LiveRoomInfo } from '@/api/types/live'
import { asList, asRecord, asText, firstText, isRecord } from './loose'

// Readers of a live room's record, for the app and the live viewer page alike.

export const liveSafetyNotice =
  '严禁未成年人打赏或进行直播/连麦，严禁违法违规、低俗色情、吸烟酗酒、人身伤害等内容，请勿相信各类诱导打赏、私下交易，谨慎判断，以防人身财产损失。'

/** The server's code for a viewer who may not watch this room. */
export const NO_WATCH_PERMISSION = 400111
export const COURSE_EXPIRED = 400555

/** For `noMessageFor`: the page itself says why there is nothing to watch. */
export const WATCH_REFUSALS = [NO_WATCH_PERMISSION, COURSE_EXPIRED]

/** The record of an answer, which some servers wrap in a second `data`. */
export function pickLiveRoomInfo(answer: unknown): LiveRoomInfo {
  const outer = asRecord(asRecord(answer).data ?? answer)
  const inner = outer.data
  return isRecord(inner) && (inner.title || inner.status || inner.play_url || inner.push_url) ? inner : outer
}

/** Trimming also takes off the byte-order mark that some records begin with. */
export const liveStatusOf = (status: unknown) => firstText(status).toLowerCase()

/** A record refers to a pharmacy by its id, or by the record that carries it. */
export const referencedId = (reference: unknown) => firstText(isRecord(reference) ? reference.id : reference)

export const livePictureOf = (room: LiveRoomInfo) =>
  firstText(room.avatar, room.speaker_avatar, room.anchor_avatar, room.background, room.cover)

/** The scheduled start in the server's form; "" when there is none. */
export function scheduledStartOf(room: LiveRoomInfo) {
  const start = firstText(room.start_time, room.unlock_time, room.live_start_time)
  return start.startsWith('0001') ? '' : start
}

export const digitsOnly = (value: unknown) => asText(value).replace(/\D/g, '')

export function isListedManager(phone: unknown, managers: readonly LiveManager[] | null | undefined) {
  const digits = digitsOnly(phone)
  return digits !== '' && asList(managers).some((manager) => digitsOnly(manager?.phone) === digits)
}
