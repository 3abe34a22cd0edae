export type PushListener = (event: 'onConnected' | 'onClickMessage', data?: unknown) => void

/** The push client, which only Android has. Its calls are synchronous and throw when the client refuses them. */
export interface PushService {
  /** Resolves with whether the system shows the app's notifications, once the user has answered. */
  requestPermission(): Promise<boolean>
  setDebug(enabled: boolean): void
  /** A tap that started the app is held until this is called. */
  listen(listener: PushListener): void
  /** Starts the phone makers' channels too. */
  start(): void
  /** Empty until the device has registered. */
  registrationId(): Promise<string>
  /** An empty value takes back the one set before, here and for the number and the tags. */
  setAlias(sequence: number, alias: string): void
  setMobileNumber(sequence: number, mobileNumber: string): void
  setTags(sequence: number, tags: string[]): void
  /** Both the client's count and the one on the app's icon. */
  clearBadge(): void
  stop(): void
  resume(): void
}
