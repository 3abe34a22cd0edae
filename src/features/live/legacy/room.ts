import type { LiveRoomInfo } from '@/api/types/live'
import { livePictureOf } from '@/utils/liveRoom'
import { asNumber, asText, firstText, isPresent } from '@/utils/loose'

export type LegacyRoom = ReturnType<typeof toLegacyRoom>

/** Shown for a counter that the record lacks. */
const DEFAULT_COUNTERS = { viewed: 2, online: 1, heat: 1004 }

const counter = (value: unknown, fallback: number) => (isPresent(value) ? asNumber(value) : fallback)

/** This page takes the status exactly as it was sent, and shows nothing for one that it does not know. */
function screenOf(status: string, playUrl: string) {
  if (status === 'draft') return 'draft'
  if (status === 'live') return 'video'
  if (status === 'ended' || status === 'stopped') return playUrl ? 'video' : 'ended'
  return undefined
}

export function toLegacyRoom(record: LiveRoomInfo) {
  const status = asText(record.status) || 'draft'
  const liveUrl = asText(record.play_url)
  const title = asText(record.title) || '直播间'
  const viewed = counter(record.view_count, DEFAULT_COUNTERS.viewed)
  const online = counter(record.online_count, DEFAULT_COUNTERS.online)
  const heat = counter(record.heat ?? record.hot_score, DEFAULT_COUNTERS.heat)
  return {
    screen: screenOf(status, liveUrl),
    isLive: status === 'live',
    liveUrl,
    title,
    topic: title.trim() || '直播主题',
    avatar: livePictureOf(record),
    anchor: firstText(record.phone_mask, record.anchor_phone_mask, record.mask_phone, record.speaker_phone_mask, title),
    counters: { viewed, online, heat },
  }
}
