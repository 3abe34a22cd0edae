import type { ImChannel, ImConnectionConfig, ImMessage, ImPayload } from '@/api/types/im'

export type ConnectStatus = 'disconnected' | 'connecting' | 'connected' | 'failed' | 'kicked'

export interface ImListeners {
  status(status: ConnectStatus, reasonCode?: number): void
  /** Also called with the user's own messages as they are sent. */
  message(message: ImMessage): void
  /** The conversation of this channel was added, updated or removed. */
  conversation(channel: ImChannel): void
}

export interface ImConversation {
  channel: ImChannel
  /** Seconds or milliseconds. */
  timestamp?: number
  unread: number
  lastMessage?: Pick<ImMessage, 'fromUID' | 'content'>
  title?: string
  logo?: string
}

/** The app's one client of the IM server. */
export interface ImClient {
  /** Whatever the previous account left unsent or subscribed is forgotten. */
  configure(config: Required<ImConnectionConfig>): void
  /**
   * The outcome comes as the next `status` call, within 15 seconds. Unless the server refuses the account, the client then
   * connects again by itself, also after a later drop.
   */
  connect(): void
  /** Reports no status. */
  disconnect(): void
  /** After a sleep of the phone: replaces a connection that has died meanwhile. */
  wake(): void
  /** Returns the function that removes these listeners. */
  listen(listeners: ImListeners): () => void

  subscribe(channel: ImChannel, onResult: (reasonCode: number) => void): void
  unsubscribe(channel: ImChannel): void
  send(channel: ImChannel, payload: ImPayload): Promise<ImMessage>

  conversations(): ImConversation[]
  createEmptyConversation(channel: ImChannel): void
  /** Takes over what the server knows of a conversation, without telling the listeners. */
  mirrorConversation(conversation: ImConversation): void
  clearUnread(channel: ImChannel): void
  clearConversations(): void
}

export interface ImService {
  loadClient(): Promise<ImClient>
}
