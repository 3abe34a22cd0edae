import type { Id } from './common'
import type { ImContent, ImPayload } from './im'

/** A message of a chat's history. `readHistoryPage` also knows the older field names. */
export interface ChatHistoryRecord {
  from_uid: string
  type?: ImPayload['type']
  content?: string | ImContent
  url?: string
  file_name?: string
  is_read?: boolean | number | string
  /** Seconds or milliseconds. */
  timestamp?: number
  avatar?: string
  nickname?: string
  receiver_avatar?: string
  receiver_nickname?: string
}

export interface ChatHistoryPage {
  messages: ChatHistoryRecord[]
  has_more: boolean
}

/** A lesson, sent as a message. */
export interface ShareCard {
  businessID: 'share_class' | 'share_enroll'
  shareType: 'class'
  /** The lesson's id. */
  live_id: Id
  /** The camp period's id. */
  pid: Id
  sharer_id: Id
  /** The scene code of the lesson's landing page. */
  qrCodeId: Id
  title?: string
  live_type?: string
  live_status?: string
  image?: string
  timestamp: number
}

/** What a chat shows of a `ShareCard`. */
export interface ShownCard {
  label: string
  title: string
  image: string
  qrCodeId: string
}

/** A message as a chat shows it. */
export interface ChatLine {
  id: string
  flow: 'in' | 'out'
  /** One of `MessageType`; a mass message counts as a text. */
  msgType: number
  content: string
  imageUrl: string
  shareObj?: ShownCard
  avatar: string
  /** Milliseconds; 0 when unknown. */
  time: number
  /** Only the history tells. */
  is_read?: boolean
  sending?: boolean
  failed?: boolean
  /** It may have arrived or not. */
  unconfirmed?: boolean
}
