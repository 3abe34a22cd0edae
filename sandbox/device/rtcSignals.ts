export const RTC_PATH = '/sandbox/rtc'

/** What the stand-in RTC client and the sandbox say to each other. "sdp" and "ice" are passed on to the peer. */
export type RtcSignal =
  | { type: 'join'; channel: string; token: string; uid: string | number }
  | { type: 'joined' | 'published' }
  /** The peer has published too: make the offer. */
  | { type: 'peer' }
  /** The peer is a stand-in, who plays the user's own sound and picture back. */
  | { type: 'echo' }
  | { type: 'left'; hungUp: boolean }
  | { type: 'sdp'; description: RTCSessionDescriptionInit }
  | { type: 'ice'; candidate: RTCIceCandidateInit }
