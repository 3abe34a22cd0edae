/*
 * Translates between the library's classes and the app's plain records, in both directions for
 * channels and content. Messages pass through toImMessage, while a conversation's last message
 * takes a shorter path that also carries a digest for the list.
 */
import { Channel, MessageContent, type Conversation, type Message } from 'wukongimjssdk'
import type { ImChannel, ImContent, ImMessage, ImPayload } from '@/api/types/im'
import { MessageType, toImMessage } from '@/utils/imMessage'
import { asRecord } from '@/utils/loose'
import type { ImConversation } from '../device/im'

// The library's objects stay behind this file: the app sees plain records, which can be copied and sent to a web view.

export const toChannel = ({ channelID, channelType }: ImChannel) => new Channel(channelID, channelType)

export const fromChannel = ({ channelID, channelType }: Channel): ImChannel => ({ channelID, channelType })

export function toContent(payload: ImPayload) {
  const content = new MessageContent()
  content.contentType = Number(payload.type)
  content.contentObj = payload
  // Encodes the whole payload as it was given; the shallow copy keeps top-level changes by the
  // encoder away from the caller's object.
  content.encodeJSON = () => ({ ...payload })
  return content
}

function fromContent(content: MessageContent): ImContent {
  const contentObj = asRecord(content.contentObj)
  // The key's presence decides, not its value: { is_block: 0, type: 1 } still becomes a broadcast.
  const isRoomText = 'is_block' in contentObj
  return { contentObj, contentType: isRoomText ? MessageType.broadcast : contentObj.type }
}

export function fromMessage({ fromUID, channel, content, messageSeq, clientMsgNo, timestamp }: Message): ImMessage {
  return toImMessage({ fromUID, channel, content: fromContent(content), messageSeq, clientMsgNo, timestamp })
}

function fromLastMessage({ fromUID, content }: Message): ImConversation['lastMessage'] {
  // A last message set by mirrorConversation carries plain content already and passes unchanged.
  if (!(content instanceof MessageContent)) return { fromUID, content }
  const plain = fromContent(content)
  // The content's text stands in when the digest is null or undefined; an empty digest stays
  // empty.
  return { fromUID, content: { ...plain, conversationDigest: content.conversationDigest ?? plain.contentObj?.content } }
}

export function fromConversation(conversation: Conversation): ImConversation {
  const { channel, timestamp, logicUnread, lastMessage, channelInfo } = conversation
  return {
    channel: fromChannel(channel),
    timestamp,
    unread: logicUnread ?? 0,
    lastMessage: lastMessage && fromLastMessage(lastMessage),
    title: channelInfo?.title,
    logo: channelInfo?.logo,
  }
}
