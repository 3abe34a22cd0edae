import type { Id } from './common'

export interface ImConnectionConfig {
  addr: string
  uid: string
  token: string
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
