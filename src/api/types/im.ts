import type { Id } from './common'

export interface ImConnectionConfig {
  addr: string
  uid: string
  token: string
  deviceFlag?: number
}

export interface ImChannel {
  channelID: string
  /** One of `ChannelType`. */
  channelType: number
}

/** What travels inside an IM message: its type and that type's own fields. */
export interface ImPayload extends Record<string, unknown> {
  /** One of `MessageType`. */
  type: number | 'broadcast'
}

/** A decoded content; `readContent` finds its type and text. */
export interface ImContent extends Record<string, unknown> {
  contentObj?: Record<string, unknown>
}

/** A message of the IM connection or of a room's history, under the same field names whichever it came from. */
export interface ImMessage {
  fromUID: string
  channel?: ImChannel
  type: ImPayload['type']
  content: string | ImContent
  /** The server's number within the channel; the user's own sent messages have none. */
  messageSeq?: number
  clientMsgNo?: string
  /** Seconds or milliseconds. */
  timestamp?: number
  nick_name?: string
  nickname?: string
  avatar?: string
  /** The sender's WeChat user id as the message carries it. */
  wechat_user_id?: string
  /** The same id as the server's user record gives it. */
  api_wechat_user_id?: string
  is_block?: unknown
  duration?: unknown
}

/** A message of a room's history. Older servers name its fields differently: read it with `toImMessage`. */
export interface ImHistoryRecord {
  message_seq: number
  message_id: string
  from_uid: string
  type: ImPayload['type']
  content: string
  timestamp: number
  is_block?: unknown
  nickname?: string
  avatar?: string
  wechat_user_id?: Id
}

export interface ImUserInfo {
  nickname?: string
  nick_name?: string
  name?: string
  avatar?: string
  headimgurl?: string
  head_img?: string
  wechat_user_id?: Id
  wechatUserId?: Id
}

/** What the app has learned about a sender. */
export interface ImUserInfoEntry {
  nick_name?: string
  avatar?: string
  wechat_user_id?: string
  cs_name?: string
  column_name?: string
}

/** One chat of the server's session list; `readSession` also knows the older field names. */
export interface ImSessionRecord {
  user_id: string
  last_msg_time?: number
  unread_count?: number
  nickname?: string
  avatar?: string
  wechat_user_id?: Id
  column_name?: string
  cs_name?: string
  last_message?: { content?: string | ImContent; from_uid?: string; avatar?: string; nickname?: string }
}

export interface ConversationRow {
  id: string
  title: string
  /** The preview of the last message. */
  content: string
  /** Milliseconds; 0 when unknown. */
  date_created: number
  avatar: string
  channelId: string
  unionId: string
  peerWechatUserId: string | null
  cs_name?: string
  column_name?: string
  unreadCount: number
}

/** One message to one person, sent through the server. */
export interface DirectMessage {
  union_id: string
  send_im_uid: string
  content: string
  type: number
  url?: string
  width?: number
  height?: number
}

/** One message to many trainees: those named, and the members of the tags. */
export interface BroadcastMessage extends Omit<DirectMessage, 'union_id' | 'send_im_uid'> {
  union_ids: string[]
  label_ids: Id[]
}

/** A course that links the customer to a pharmacy, and to the employee who shared it. */
export interface CourseContactRecord {
  column_id?: Id
  column_name?: string
  live_id?: Id
  live_name?: string
  pharmacy_id?: Id
  pharmacy_name?: string
  play_entity_name?: string
  session_id?: Id
  /** The employee's union id. */
  sharer_id?: Id
}

/** The peer of a chat that is about to open. */
export interface ChatTarget {
  /** "im:" and the union id. */
  channelId: string
  unionId: string
  nickname: string
  avatar: string
  column_name?: string
  peerWechatUserId?: Id
  wechat_user_id?: Id
}

/** The customer-service agent who looks after the user. */
export interface ServiceAgent {
  im_uid?: string
  nickname?: string
  name?: string
  avatar?: string
  wechat_user_id?: Id
  peerWechatUserId?: Id
}
