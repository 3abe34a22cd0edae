import type { Id } from './common'
import type { LiveManager } from './live'

/** A live or a recorded lesson, as its pharmacy lists it. */
export interface PharmacyLiveRecord {
  id?: Id
  live_id?: Id
  /** Who streams it: "volc", "tencentcloud" or "vzan". */
  type?: string
  mini_qrcode?: string
  title?: string
  name?: string
  live_name?: string
  desc?: string
  cover?: string
  live_cover?: string
  column_name?: string
  date_created?: string
  start_time?: string
  unlock_time?: string
  live_managers?: LiveManager[] | null
  enable_obs?: boolean | Id
  obs_push_enabled?: boolean | Id
  enableObs?: boolean | Id
}

/** Without any of these, the list holds the user's lessons instead of lives. */
export interface LiveListParams {
  is_live?: boolean
  category?: 'public' | 'private'
  search?: string
}

/** A live that is bound to a camp period. */
export interface BoundLiveRecord {
  /** The id that opens the viewer. */
  bind_id?: Id
  id?: Id
  live_id?: Id
  title?: string
  live_name?: string
  cover?: string
  live_cover?: string
  description?: string
  live_desc?: string
  /** A display text or a `LiveStatus`. */
  live_status?: string
  status?: string
  unlock_time?: string
  start_time?: string
  column_name?: string
  period_name?: string
  push_url?: string
}

/** Somebody who was found by their phone number. */
export interface FoundUser {
  id?: Id
  wechat_user_id?: Id
  user_id?: Id
  head_img_url?: string
  avatar?: string
  phone?: string
  phone_mask?: string
  phoneMask?: string
  nick_name?: string
  name?: string
  member_name?: string
}
