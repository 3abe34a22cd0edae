/*
 * Turns server sessions and IM client conversations into the rows of the chat list. `readSession`
 * brings a loose server record into the client's conversation shape, with the peer's details
 * beside it. `toConversationRows` then drops the system channel, joins each chat with what
 * `peerOf` knows and sorts the rows, and `buildConversationRows` goes on to merge those of one
 * peer. Nothing here keeps state between calls.
 */
import type { ConversationRow, ImContent, ImUserInfoEntry } from '@/api/types/im'
import type { ImConversation } from '@/platform/device/im'
import { callMessagePreview, parseCallInvite } from '@/utils/callSignal'
import { ChannelType, IMAGE_MARK, MessageType, SHARE_CARD_MARK } from '@/utils/imMessage'
import { normalizeChannelId, SYSTEM_UID, unionIdOfChannel } from '@/utils/imUid'
import { asNumber, asRecord, asText, firstText, isRecord } from '@/utils/loose'

export interface Session extends ImConversation {
  peer: ImUserInfoEntry
}

/**
 * Smaller stamps count as seconds: 1_700_000_000 is multiplied to 1_700_000_000_000, while a stamp
 * already that large passes unchanged. A missing stamp stays 0 and sorts last.
 */
const FIRST_MILLISECOND_STAMP = 1e10

/**
 * Gives an empty string for unmarked text, so that callers can chain the next choice with `||`.
 */
function markedPreview(text: string) {
  if (text.startsWith(IMAGE_MARK)) return '[图片]'
  return text.startsWith(SHARE_CARD_MARK) ? '[分享]' : ''
}

const invitePreview = (text: string) =>
  text.trim().startsWith('{') && parseCallInvite(text).isInvite ? callMessagePreview(text) : ''

function broadcastPreview(content: ImContent) {
  const payload = asRecord(content.contentObj)
  const text = asText(payload.content)
  const type = asNumber(firstText(payload.msg_type, payload.type, content.type, content.msg_type))
  // The image type is tested before the text, so an image broadcast does not show its raw content.
  return type === MessageType.image ? '[图片]' : markedPreview(text) || text || '[群发消息]'
}

export function conversationPreviewText(message?: ImConversation['lastMessage']) {
  const content = message?.content ?? ''
  // Plain text falls through both previews and is shown as it stands, broken JSON included.
  if (typeof content === 'string') return markedPreview(content) || invitePreview(content) || content

  const payload = asRecord(content.contentObj)
  if ([content.contentType, content.type, payload.type].includes(MessageType.broadcast))
    return broadcastPreview(content)
  return invitePreview(asText(payload.content)) || firstText(content.text, content.conversationDigest, '[消息]')
}

/** One entry of the server's session list, under whichever of its field names. */
export function readSession(value: unknown): Session {
  const record = asRecord(value)
  const last = asRecord(record.last_message)
  // Structured content stays an object for the preview to look into. Empty content leaves
  // `lastMessage` undefined, which previews as an empty string.
  const content = isRecord(last.content) ? last.content : asText(last.content)
  // An unread count that is not a number is passed over, so '3' gives 0. A value that is no record
  // ends up with an empty channel ID, by which the caller filters it out.
  return {
    channel: {
      channelID: asText(record.user_id ?? record.channel_id ?? record.channelId ?? record.id),
      channelType: ChannelType.person,
    },
    timestamp: asNumber(record.last_msg_time ?? record.timestamp),
    unread: [record.unread_count, record.unread].find((count) => typeof count === 'number') ?? 0,
    lastMessage: content ? { content, fromUID: asText(last.from_uid) } : undefined,
    peer: {
      nick_name: firstText(record.nickname),
      avatar: firstText(record.avatar),
      wechat_user_id: firstText(record.wechat_user_id, record.peer_wechat_user_id, record.target_wechat_user_id),
      column_name: firstText(record.column_name, record.columnName),
      cs_name: firstText(record.cs_name, record.csName),
    },
  }
}

function toRow(conversation: ImConversation, peer: ImUserInfoEntry = {}): ConversationRow {
  const { channel, timestamp = 0, lastMessage, unread, title, logo } = conversation
  return {
    id: channel.channelID || `conv-${Date.now()}`,
    title: peer.nick_name || title || '未知',
    content: conversationPreviewText(lastMessage),
    date_created: timestamp < FIRST_MILLISECOND_STAMP ? timestamp * 1000 : timestamp,
    avatar: peer.avatar || logo || '',
    channelId: channel.channelID,
    unionId: unionIdOfChannel(channel.channelID),
    peerWechatUserId: peer.wechat_user_id ?? null,
    cs_name: peer.cs_name,
    column_name: peer.column_name,
    unreadCount: unread,
  }
}

/**
 * Sorts in place, so it must be given an array of its own, as the fresh one from `map` is.
 */
const newestFirst = (rows: ConversationRow[]) => rows.sort((a, b) => b.date_created - a.date_created)

type PeerOf = (conversation: ImConversation) => ImUserInfoEntry | undefined

export function toConversationRows(conversations: ImConversation[], peerOf: PeerOf) {
  const chats = conversations.filter(({ channel }) => channel.channelID !== SYSTEM_UID)
  return newestFirst(chats.map((chat) => toRow(chat, peerOf(chat))))
}

/** One row for each peer. The server may list a peer under several prefixes; the newest wins, and on a tie the last. */
export function buildConversationRows(sessions: ImConversation[], peerOf: PeerOf) {
  const byPeer = new Map<string, ConversationRow>()
  for (const row of toConversationRows(sessions, peerOf)) {
    const peer = normalizeChannelId(row.channelId)
    // Rows arrive newest first, so only a tie can replace an entry: 1_700_000_000 seconds and
    // 1_700_000_000_000 milliseconds are equal by now, and the later row wins. The map keeps the
    // key's first position, which leaves the order intact.
    if (row.date_created >= (byPeer.get(peer)?.date_created ?? -Infinity)) byPeer.set(peer, row)
  }
  return [...byPeer.values()]
}
