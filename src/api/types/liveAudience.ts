import type { Id } from './common'

export interface LivePinnedComment {
  nickname: string
  content: string
}

export interface LiveLikeCount {
  like_count?: Id
  count?: Id
}

export interface LiveUserSearch {
  /** Part of a nickname or of a phone number. */
  nickname?: string
}

/** "black" shuts a viewer out of the room, "talk" mutes them. */
export type LiveBanType = 'black' | 'talk'

export interface LiveBan {
  pharmacy_id: Id
  /** The entity live id. */
  id: Id
  period_id: Id
  union_id: string
  type: LiveBanType
  /** The IM group in which the server announces the change. */
  room_id: string
}
