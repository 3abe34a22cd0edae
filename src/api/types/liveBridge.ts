// The bridge between the live viewer page and its host page.

export type LiveShareChannel = 'wechat' | 'other'
export type LiveShareLinkKind = 'link' | 'link2' | 'miniProgram' | 'miniProgramQr'

export interface LiveShareSubject {
  bind_live_id: string
  title: string
  cover: string
}

export interface LiveShareRequest extends LiveShareSubject {
  channel: LiveShareChannel
  link_kind: LiveShareLinkKind
}

/** The only keys of the app's storage that the page may touch. */
export type LiveStorageKey = 'liveLotteryPendingApply' | 'orderListMode' | 'openCivilianOrderList'

export type LiveWithdrawResult =
  { legacy: true } | { transferred: true } | { transferred: false; cancelled: boolean } | { fallback: true }

/** The messages that are answered with a `ShellReply`, here without their `reqId`. */
export type LivePlayerRequest =
  | { type: 'liveApi'; apiName: string; payload: object }
  | { type: 'liveWukong'; action: 'sendText'; payload: { text?: string; is_block?: boolean } }
  | { type: 'liveRedPacketWithdraw'; id: string }
  | { type: 'liveStorage'; action: 'get' | 'set' | 'remove'; key: LiveStorageKey; value?: string }

export type LivePlayerCommand =
  | { type: 'liveNavigate'; url: string; method: 'navigateTo' | 'redirectTo' }
  | { type: 'liveNavigateBack' }
  | ({ type: 'liveShareExecute' } & LiveShareRequest)
  | { type: 'liveWechatLoginRequest' | 'liveWechatLogin' }

export type LivePlayerMessage = LivePlayerRequest | LivePlayerCommand

/** The host calls a hook only when the page has exposed it. */
export interface LivePlayerHooks {
  /** Takes a `ShellReply` as Base64. */
  __livePlayerApiDeliver(base64: string): void
  /** Takes a `LiveChatBatch` as Base64. */
  __liveChatDeliver(base64: string): void

  /** The chat has its history again after an interruption, in which notices may have been missed. */
  __livePlayerRejoined(): void

  __livePlayerDraftOpenLivePoll(reason: string): void
  __livePlayerPullOnScreenQuote(reason: string): void
  __livePlayerPullLotteryOngoing(reason: string): void
  __livePlayerPullPinComment(reason: string): void

  __livePlayerResumeWatch(): void
  __livePlayerTeardownWatch(finalReport: boolean): void
  __livePlayerSyncWatchTime(totalSeconds: number): void

  /** The live goes on without sound while a call is open. */
  __livePlayerSetCalling(isCalling: boolean): void

  'liveUiMp.startLikeCountPoll'(): void
  'liveUiMp.stopLikeCountPoll'(): void
}
