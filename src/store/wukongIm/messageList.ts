/*
 * Holds the messages of the current channel, without heartbeats or repeats and capped in length.
 * Live messages are added at the end and history at the front, both checked against the list by
 * `isRepeat` and named by `normalizeSystemSender`. Sender details that arrive later are written
 * into the messages themselves by `fillSender`. As the refs are shallow, such a change shows only
 * once the array is replaced.
 */
import { shallowRef } from 'vue'
import type { ImChannel, ImMessage } from '@/api/types/im'
import { ChannelType, imMessageKey, isHeartbeatMessage } from '@/utils/imMessage'
import { isSystemUid, sameImUid } from '@/utils/imUid'

export type MessageList = ReturnType<typeof createMessageList>

const MAX_MESSAGES = 200

/**
 * `SenderFields` is derived from this list, so a field added here is both typed and filled in.
 */
const SENDER_FIELDS = ['nick_name', 'avatar', 'wechat_user_id', 'api_wechat_user_id'] as const
export type SenderFields = Pick<ImMessage, (typeof SENDER_FIELDS)[number]>

/** Fills in what the message lacks, and tells whether there was anything to fill in. */
export function fillSender(message: ImMessage, sender: SenderFields) {
  const lacking = SENDER_FIELDS.filter((field) => sender[field] && !message[field])
  // Changes the message in place, so whoever calls this must trigger the update.
  for (const field of lacking) message[field] = sender[field]
  message.nickname ||= message.nick_name
  return lacking.length > 0
}

function normalizeSystemSender(message: ImMessage, channel: ImChannel | null): ImMessage {
  // Only a nameless system sender in a group gets the label, and on a copy, which leaves the
  // incoming object untouched.
  const unnamed = channel?.channelType === ChannelType.group && isSystemUid(message.fromUID) && !message.nick_name
  return unnamed ? { ...message, nick_name: '系统消息', nickname: '系统消息' } : message
}

/** The user's own message is first known by its client number alone; the server's copy also has a sequence number. */
function isRepeat(a: ImMessage, b: ImMessage) {
  // A sequence number of 0 counts as none, and the client numbers decide. Two messages that have
  // neither are not repeats, so both stay.
  if (a.messageSeq && b.messageSeq) return imMessageKey(a) === imMessageKey(b)
  return a.clientMsgNo !== undefined && a.clientMsgNo === b.clientMsgNo
}

/** The latest messages of the one current channel. Every change replaces the list, so a plain `watch` sees them all. */
export function createMessageList() {
  const currentChannel = shallowRef<ImChannel | null>(null)
  const lastMessage = shallowRef<ImMessage | null>(null)
  const messageList = shallowRef<ImMessage[]>([])

  const isListed = (message: ImMessage) => messageList.value.some((listed) => isRepeat(listed, message))

  function SET_CURRENT_CHANNEL(channel: ImChannel | null) {
    currentChannel.value = channel
  }

  function SET_LAST_MESSAGE(message: ImMessage | null) {
    lastMessage.value = message
  }

  function PUSH_MESSAGE(incoming: ImMessage) {
    if (isHeartbeatMessage(incoming)) return
    const message = normalizeSystemSender(incoming, currentChannel.value)
    // Set even for a repeat, so the server's copy of an own message becomes the last message
    // though the list keeps the first.
    SET_LAST_MESSAGE(message)
    if (!isListed(message)) messageList.value = [...messageList.value, message].slice(-MAX_MESSAGES)
  }

  /** Returns the messages that were new. */
  function PREPEND_MESSAGES(history: ImMessage[]) {
    const kept = history
      .filter((message) => !isHeartbeatMessage(message) && !isListed(message))
      .map((message) => normalizeSystemSender(message, currentChannel.value))
    // The cut falls on the oldest: with 199 listed and 2 older ones added, the first of the 201
    // goes. It is still among the returned messages.
    if (kept.length) messageList.value = [...kept, ...messageList.value].slice(-MAX_MESSAGES)
    return kept
  }

  function CLEAR_MESSAGES() {
    SET_LAST_MESSAGE(null)
    messageList.value = []
  }

  function UPDATE_MESSAGE_USER_INFO({ fromUID, ...sender }: SenderFields & { fromUID: string }) {
    // The filter does the filling as it goes. `lastMessage` is included because it can be an
    // object that the list does not hold.
    const filled = [...messageList.value, lastMessage.value].filter(
      (message) => message && sameImUid(message.fromUID, fromUID) && fillSender(message, sender),
    )
    if (filled.length) messageList.value = [...messageList.value]
  }

  return {
    currentChannel,
    lastMessage,
    messageList,
    maxMessageListLen: MAX_MESSAGES,
    SET_CURRENT_CHANNEL,
    SET_LAST_MESSAGE,
    PUSH_MESSAGE,
    PREPEND_MESSAGES,
    CLEAR_MESSAGES,
    UPDATE_MESSAGE_USER_INFO,
  }
}
