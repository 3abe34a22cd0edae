/** A place on the page, in whole pixels. */
export interface Frame {
  top: number
  left: number
  width: number
  height: number
}

/** The camera's picture. It is native, and lies above everything that the page draws. */
export interface Pusher {
  /** Resolves once picture and sound are going out. It may never settle when the pusher is closed first. */
  start(): Promise<void>
  /** Begins anew after a loss and keeps the camera's picture. Like `start`, it may never settle. */
  restart(): Promise<void>
  moveTo(frame: Frame): void
  switchCamera(): void
  /** Ends the stream, turns camera and microphone off and removes the picture. */
  close(): void
}

export interface PusherService {
  /** What to tell the user where this system cannot broadcast. */
  refusal(): string | undefined
  /**
   * Lays a pusher for this address over the page on top, with the front camera. Throws when that fails. `onLost` hears
   * that the stream has broken off and that the phone does not take it up again.
   */
  create(url: string, frame: Frame, onLost: () => void): Pusher
}
