import { formatDate, parseServerTime } from '@/utils/date'
import { clockText } from '@/utils/duration'
import type { RoomState } from './state'

const ZONE = /(Z|[+-]\d\d:?\d\d)$/i
const WALL_CLOCK = /^(\d{4})-(\d\d)-(\d\d)[ T](\d\d:\d\d)(:\d\d)?/

/** The server sends times without a zone; read in the phone's zone they could be hours off. */
export function parseDraftStartTimestamp(text: string) {
  const time = ZONE.test(text) ? text.replace(/z$/, 'Z') : (WALL_CLOCK.exec(text)?.[0] ?? text)
  return parseServerTime(time, { zone: 'beijing' })
}

export function formatDraftStartTimeLabel(text: string) {
  const start = parseDraftStartTimestamp(text)
  if (start === undefined) return ''

  const [, year, month, day, time] = WALL_CLOCK.exec(text) ?? []
  return `直播时间：${time ? `${year}年${month}月${day}日 ${time}` : formatDate(start, 'YYYY年MM月DD日 HH:mm')}`
}

export function formatDraftCountdown(seconds: number) {
  if (seconds <= 0) return '直播准备中'
  return clockText(seconds, { hours: true, separator: ' : ' })
}

/** Whole seconds until the scheduled start; undefined when the room shows no schedule. */
export function secondsUntilStart(room: RoomState, now: number) {
  const isAwaited = room.sessionStatus === 'draft' || (room.isLiveSession && !room.liveStreamUrl)
  const start = isAwaited && !room.viewerIsBlack ? parseDraftStartTimestamp(room.draftStartTimeRaw) : undefined
  return start === undefined ? undefined : Math.floor((start - now) / 1000)
}
