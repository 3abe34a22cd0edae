import type { LooseRecord } from '@/utils/loose'
import type { Id } from './common'

/** A notice of the server about the room (message type 1001). Its fields depend on its `sub_type`. */
export type LiveRoomNotice = LooseRecord

export interface LiveSignal {
  /** Receivers act once per key, however often the notice is delivered. */
  msgKey: string
}

export interface LiveNoticeSignal extends LiveSignal {
  payload: LiveRoomNotice
}

export interface LiveActivitySignal extends LiveNoticeSignal {
  live_id?: Id
}

export interface LiveRedPacketSignal extends LiveActivitySignal {
  red_packet_id?: Id
}

export type LiveSelfApplyKind = 'im_blacklisted' | 'im_muted' | 'im_unmuted' | 'im_removed_live_manager'

/** What a row tells the room's modules. A row carries at most one signal. */
export interface LiveRowSignals {
  checkinModal?: LiveSignal & { duration: number }
  streamerWarnModal?: LiveSignal & { warningCount: number; maxBeforeOffline: number }
  liveEndedTip?: true
  liveOpenedByOtherTip?: true
  liveOpenInitiatorUid?: string
  liveOpenInitiatorUnionId?: string
  /** A moderation notice names this very user. */
  liveSelfApply?: LiveSignal & { kind: LiveSelfApplyKind }

  livePinCommentPin?: LiveActivitySignal
  livePinCommentUnpin?: LiveActivitySignal

  liveActivityScreenChange?: LiveActivitySignal
  liveActivityEndSignal?: LiveActivitySignal
  liveLotteryEnabled?: LiveActivitySignal
  liveCouponIssue?: LiveActivitySignal & { live_coupon_id?: Id }
  liveRedPacketEnabled?: LiveRedPacketSignal
  liveRedPacketDraw?: LiveRedPacketSignal
  liveRedPacketFinish?: LiveRedPacketSignal

  liveProductOnScreen?: LiveNoticeSignal
  liveProductOnScreenPriceUpdate?: LiveNoticeSignal
  liveProductOffScreen?: LiveNoticeSignal
  liveProductHotUpdate?: LiveSignal & { sold_count?: Id; live_quote_id?: Id }
  liveQuoteListRefresh?: LiveSignal & { refreshLive: boolean; refreshPackage: boolean }
}

/** One message of a room's channel: a line for the chat list, a signal, or both. */
export interface LiveChatRow extends LiveRowSignals {
  id: string
  fromUid?: string
  nick?: string
  text?: string
  mine?: boolean
  /** Sent while its sender was muted, who alone gets to see it. */
  is_block?: boolean
  system?: boolean
  /** The row is a signal only and never becomes a chat line. */
  skipChatListRow?: boolean
}

export interface LiveChatBatch {
  /** The rows are the room's history and replace the whole chat list. */
  replace: boolean
  messages: LiveChatRow[]
}
