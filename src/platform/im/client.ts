/*
 * Puts the app's ImClient interface in front of the shared wukongimjssdk instance. Channels and
 * payloads become library objects on the way in, and messages and conversations leave as plain
 * records. Connection, queues and conversations live in the library's managers, which the methods
 * read or change directly. The library is repaired before the client is handed out, so each
 * connection made through it follows the mended reconnect rules.
 */
import { ConnectStatus as LibraryStatus, Conversation, Message, WKSDK } from 'wukongimjssdk'
import type { ImChannel } from '@/api/types/im'
import type { ConnectStatus, ImClient } from '../device/im'
import { fromChannel, fromConversation, fromMessage, toChannel, toContent } from './records'
import { reconnectUnlessAnswered, repair } from './repairs'

const STATUSES: Record<LibraryStatus, ConnectStatus> = {
  [LibraryStatus.Disconnect]: 'disconnected',
  [LibraryStatus.Connecting]: 'connecting',
  [LibraryStatus.Connected]: 'connected',
  [LibraryStatus.ConnectFail]: 'failed',
  [LibraryStatus.ConnectKick]: 'kicked',
}

function createImClient(sdk: WKSDK): ImClient {
  const { config, connectManager, chatManager, channelManager, conversationManager } = sdk
  repair(sdk)
  // Answers a sync with the conversations already held, unless a provider has been set before.
  config.provider.syncConversationsCallback ??= async () => conversationManager.conversations

  const findConversation = (channel: ImChannel) => conversationManager.findConversation(toChannel(channel))

  // Pushes straight into the library's list, which calls no listener; mirrorConversation relies on
  // that silence.
  function addConversation(channel: ImChannel) {
    const conversation = Object.assign(new Conversation(), { channel: toChannel(channel) })
    conversationManager.conversations.push(conversation)
    return conversation
  }

  // The library sends each kind of request only once per channel. Forgetting them lets a channel be joined again.
  function forgetSubscription(channel: ImChannel) {
    // A new Channel object is made here, so contexts are compared with isEqual and not by
    // identity.
    const forgotten = toChannel(channel)
    channelManager.subscriberContexts = channelManager.subscriberContexts.filter(
      (context) => !context.channel.isEqual(forgotten),
    )
    return forgotten
  }

  return {
    configure(settings) {
      // Merges into the existing object: settings that are not passed, such as a ping interval set
      // by the repair, keep their value.
      Object.assign(config, settings)
      chatManager.sendingQueues.clear()
      chatManager.sendPacketQueue = []
      channelManager.subscriberContexts = []
    },

    connect() {
      // Drops an earlier connection first, so that a repeated call starts over.
      connectManager.disconnect()
      sdk.connect()
    },

    disconnect: () => connectManager.disconnect(),
    wake: () => reconnectUnlessAnswered(connectManager),

    listen(listeners) {
      // The three wrappers are kept in constants because removal needs the very functions that
      // were added.
      const onConversation = ({ channel }: Conversation) => listeners.conversation(fromChannel(channel))
      const onStatus = (status: LibraryStatus, reasonCode?: number) => listeners.status(STATUSES[status], reasonCode)
      const onMessage = (message: Message) => listeners.message(fromMessage(message))
      conversationManager.addConversationListener(onConversation)
      connectManager.addConnectStatusListener(onStatus)
      chatManager.addMessageListener(onMessage)
      return () => {
        connectManager.removeConnectStatusListener(onStatus)
        chatManager.removeMessageListener(onMessage)
        conversationManager.removeConversationListener(onConversation)
      }
    },

    subscribe(channel, onResult) {
      // The callback serves messages as well as the subscription's outcome. A call with a message
      // is skipped; one without passes its reason code on, or 0 when there is none.
      sdk.onSubscribe(forgetSubscription(channel), (message, reasonCode = 0) => message ?? onResult(reasonCode))
    },

    unsubscribe: (channel) => sdk.onUnsubscribe(forgetSubscription(channel)),

    send: async (channel, payload) => fromMessage(await chatManager.send(toContent(payload), toChannel(channel))),

    conversations: () => conversationManager.conversations.map(fromConversation),

    createEmptyConversation: (channel) => void conversationManager.createEmptyConversation(toChannel(channel)),

    mirrorConversation({ channel, timestamp, unread, lastMessage }) {
      // The unread count is overwritten even with 0, while a missing or zero timestamp and a
      // missing last message leave the old values in place.
      const conversation = findConversation(channel) ?? addConversation(channel)
      conversation.unread = unread
      if (timestamp) conversation.timestamp = timestamp
      if (lastMessage) conversation.lastMessage = Object.assign(new Message(), lastMessage)
    },

    clearUnread(channel) {
      const conversation = findConversation(channel)
      if (conversation) conversation.unread = 0
    },

    clearConversations() {
      conversationManager.conversations = []
    },
  }
}

/**
 * Kept for the life of the module, so the repair runs once. A second run would wrap the library's
 * methods again and add its listeners twice.
 */
let client: ImClient | undefined

/** Made at its first use, because the library starts timers as soon as it is touched. */
export const sharedImClient = () => (client ??= createImClient(WKSDK.shared()))
