import { shallowReactive } from 'vue'
import type { LiveRoomInfo } from '@/api/types/live'
import { referencedId } from '@/utils/liveRoom'
import { firstText, isRecord } from '@/utils/loose'
import type { LivePlayerEntry } from '../page/entry'
import { DEFAULT_TITLE, isEndedLikeStatus, normalizeStatus, pharmacyIdOf, pickDraftStartTimeRaw } from './record'

export type RoomPhase = 'waiting' | 'playing' | 'ended' | 'blacklisted'

/** The current state of the room and of this viewer in it. Reactive: replace its lists, do not change them in place. */
export type RoomState = ReturnType<typeof createRoomState>

export function createRoomState(entry: LivePlayerEntry) {
  const hasStream = entry.status === 'live' && entry.streamUrl !== ''
  const awaitsStream = entry.status === 'draft' || entry.status === 'live'

  return shallowReactive({
    liveId: entry.liveId,
    bind_liveId: entry.bindLiveId,
    liveImChannelId: entry.imChannelId,
    livePharmacyId: entry.pharmacyId,
    liveOrderPharmacyId: entry.orderPharmacyId,
    livePeriodId: entry.periodId,

    /** The latest title, for the covers and the topic card. The nav bar and shares keep the entry's. */
    topic: entry.title,
    sessionStatus: entry.status,
    liveStreamUrl: entry.streamUrl,
    draftStartTimeRaw: entry.draftStartTime,
    liveManagersBrief: entry.managers,
    streamerInfo: entry.streamer,

    /** Set for good once the room has been seen running. */
    isLive: entry.isLive,
    /** Set for good once the page has shown the video. */
    livePlaybackActivated: hasStream,
    liveEndedTipVisible: false,

    viewerIsBlack: entry.isBlack,
    viewerIsTalkBlack: entry.isTalkBlack,

    /** The screen. A live that ends while it plays keeps its video: see `isChatOpen`. */
    get phase(): RoomPhase {
      if (this.viewerIsBlack) return 'blacklisted'
      if (this.livePlaybackActivated) return 'playing'
      return awaitsStream ? 'waiting' : 'ended'
    },
    get isLiveSession(): boolean {
      return this.sessionStatus === 'live'
    },
    /** Running, or has been during this visit. */
    get isOnAir(): boolean {
      return this.isLiveSession || this.isLive
    },
    get isLiveStreamReady(): boolean {
      return this.isLiveSession && this.liveStreamUrl.trim() !== '' && !this.viewerIsBlack
    },
    get isChatOpen(): boolean {
      return this.phase === 'playing' && !isEndedLikeStatus(this.sessionStatus)
    },
  })
}

/** Takes over what a record says. What it leaves blank stays as it was, except for title and status. */
export function adoptRecord(room: RoomState, record: LiveRoomInfo) {
  room.liveId = firstText(record.id, room.liveId)
  room.liveImChannelId = firstText(record.room_id, room.liveImChannelId)
  room.livePharmacyId = pharmacyIdOf(record) || room.livePharmacyId
  room.liveOrderPharmacyId = referencedId(record.order_pharmacy_id) || room.liveOrderPharmacyId
  room.livePeriodId = firstText(record.period_id, room.livePeriodId)

  room.topic = firstText(record.title, DEFAULT_TITLE)
  room.sessionStatus = normalizeStatus(record.status)
  room.draftStartTimeRaw = pickDraftStartTimeRaw(record) || room.draftStartTimeRaw
  if (!room.viewerIsBlack) room.liveStreamUrl = firstText(record.play_url) || room.liveStreamUrl
  if (Array.isArray(record.live_managers)) room.liveManagersBrief = record.live_managers
  if (isRecord(record.streamer)) room.streamerInfo = record.streamer
}
