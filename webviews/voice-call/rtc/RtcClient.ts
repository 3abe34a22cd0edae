// What a call needs of an RTC service. The build picks the implementation by the alias "@rtc".

export interface RtcRoom {
  appId: string
  channel: string
  /** "" when the channel needs none. */
  token: string
  uid: string | number
}

export type RemoteTrack = { kind: 'audio'; play(): void } | { kind: 'video'; play(mount: HTMLElement): void }

export interface Camera {
  play(mount: HTMLElement): void
  deviceId(): string | undefined
  listDeviceIds(): Promise<string[]>
  /** Absent where a running track cannot change its device. */
  setDevice?(deviceId: string): Promise<void>
}

export interface RtcClient {
  /** Opens the microphone, and for a video call the camera. */
  capture(withVideo: boolean): Promise<Camera | undefined>
  join(room: RtcRoom): Promise<void>
  publish(): Promise<void>
  /** Releases the devices and leaves the channel; may be called again. */
  close(): Promise<void>
}

export interface RtcListeners {
  /** Each track of the peer, ready to play. */
  track(track: RemoteTrack): void
  /** `hungUp` is false for a peer who may only have lost the network, and then comes back with new tracks. */
  peerLeft(hungUp: boolean): void
}

/** Throws where the service cannot run. */
export type CreateRtcClient = (listeners: RtcListeners) => RtcClient
