import type { Id } from './common'

/** The RTC channel of a call, with the RTC user ids of the caller and of the callee. */
export interface CallRoom {
  channel_name?: string
  customer_service_uid?: Id
  wechat_user_uid?: Id
}

/** What the call page tells the web page that runs the call. */
export interface RtcCallPageQuery {
  appId: string
  channel: string
  uid: string
  token: string
  peerName: string
  peerAvatar?: string
  callMode?: 'video'
}

/** The call is over, here or because the peer has left. */
export type CallEnding = 'callNavigateBack' | 'callPeerLeft'

/** All that the web page ever tells its host. */
export interface CallPageMessage {
  type: 'callAnswered' | CallEnding
}
