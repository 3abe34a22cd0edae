import type { Id } from './common'

export type LiveStatus = 'draft' | 'live' | 'ended' | 'stopped'

export interface LiveManager {
  id?: Id
  name?: string
  phone?: string
  avatar?: string
}

/** The anchor's certificate record. */
export interface LiveStreamer {
  name?: string
  professional_title?: string
  unit?: string
  certificate_number?: string
}

export interface LiveRoomInfo {
  /** The id of the live itself ("entity id"). Links name the live by another id, its "bind id". */
  id?: Id
  /** The IM group channel. */
  room_id?: Id
  live_room_id?: Id
  im_room_id?: Id
  group_id?: Id
  /** A `LiveStatus`, though not always trimmed or in lower case: read it with `liveStatusOf`. */
  status?: string
  play_url?: string
  /** Told only to the room's managers. */
  push_url?: string
  title?: string

  avatar?: string
  speaker_avatar?: string
  anchor_avatar?: string
  background?: string
  cover?: string

  phone_mask?: string
  anchor_phone_mask?: string
  mask_phone?: string
  speaker_phone_mask?: string

  view_count?: Id
  online_count?: Id
  heat?: Id
  hot_score?: Id

  live_managers?: LiveManager[] | null
  pharmacy_id?: Id | { id?: Id }
  order_pharmacy_id?: Id | { id?: Id }
  column_id?: Id
  period_id?: Id
  streamer?: LiveStreamer | null

  /** The scheduled start; a time without zone is UTC+8. */
  start_time?: string
  unlock_time?: string
  live_start_time?: string

  /** The room is fed by an outside encoder. */
  enable_obs?: boolean | Id
  enableObs?: boolean | Id
  direction?: string
}

export interface LiveRoomCounters {
  watch_count: number
  active_count: number
  hot_count: number
}

export interface LiveViewerBlockState {
  is_black?: boolean
  is_talk_black?: boolean
}

export interface LiveSharerBinding {
  sharer_id: Id
  live_id: Id
  code_id: Id
  period_id?: Id
}

export interface LiveWatchReport {
  id: Id
  /** All seconds watched so far, with two decimals. */
  watch_time: number
  /** The position in a recorded lesson, in whole seconds. */
  progress?: number
  period_id?: Id
}

type Flag = '0' | '1'

/** The query of the live viewer page, decoded. */
export interface LivePlayerQuery {
  title: string
  status: string
  streamUrl: string
  avatar: string
  viewed: string
  online: string
  heat: string
  notice: string
  isLive: Flag
  live_id: string
  bind_live_id: string
  /** A list of `LiveManager` as JSON text. */
  live_managers: string
  viewer_phone: string
  viewer_union_id: string
  viewer_full_manage: Flag
  viewer_can_share_live: Flag
  live_sharer_id?: string
  pharmacy_id?: string
  order_pharmacy_id?: string
  period_id?: string
  im_channel_id?: string
  /** A `LiveStreamer` as JSON text. */
  streamer?: string
  status_bar_height?: string
  is_black: Flag
  is_talk_black: Flag
  /** The host page reports the watch time, and the viewer page must not. */
  watch_report_shell?: '1'
  initial_watch_time?: string
  draft_start_time?: string
}
