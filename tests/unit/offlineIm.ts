/*
 * Lets code that needs an `ImClient` run without a server: the listeners last given to `listen`
 * hear of a lost connection, and sending is rejected.
 */
import type { ImClient, ImListeners } from '@/platform/device/im'
import { ignore } from '@/utils/async'

/** An IM client without a network: every attempt to connect fails at once. */
export function createOfflineIm(): ImClient {
  let listeners: ImListeners | undefined

  return {
    configure: ignore,
    // The status follows in a microtask, after `connect` has returned, so listeners added right
    // after the call still hear it.
    connect: () => void Promise.resolve().then(() => listeners?.status('disconnected', 0)),
    disconnect: ignore,
    wake: ignore,
    listen(added) {
      listeners = added
      return () => (listeners = undefined)
    },
    subscribe: ignore,
    unsubscribe: ignore,
    send: () => Promise.reject(new Error('offline')),
    conversations: () => [],
    createEmptyConversation: ignore,
    mirrorConversation: ignore,
    clearUnread: ignore,
    clearConversations: ignore,
  }
}
