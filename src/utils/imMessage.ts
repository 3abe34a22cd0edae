import type { ImChannel, ImMessage, ImPayload } from '@/api/types/im'
import { SYSTEM_UID, unionIdOfChannel } from './imUid'
import { asNumber, asRecord, asText, firstText, isRecord, parseJson, type LooseRecord } from './loose'

export const ChannelType = { person: 1, group: 2 } as const

export const MessageType = {
  text: 1,
  image: 2,
  emoji: 3,
  callSignal: 4,
  file: 8,
  notice: 1001,
  /** The app is in front, or the user is in a live room. */
  present: 1002,
  away: 1003,
  readReceipt: 1004,
  liveCheckin: 2001,
  broadcast: 'broadcast',
} as const

/** Pictures and course cards travel as texts that begin like this. */
export const IMAGE_MARK = '//type:image'
export const SHARE_CARD_MARK = '//type:share_card'

/** The list of chats may name a peer's channel with another prefix than the messages do. */
export const isSameChannel = (a?: ImChannel | null, b?: ImChannel | null) =>
  Boolean(a && b && unionIdOfChannel(a.channelID) === unionIdOfChannel(b.channelID) && a.channelType === b.channelType)

/** The type and the text of a content, with the payload that holds the type's other fields. */
export function readContent({ content, type }: { content: ImMessage['content']; type?: unknown }) {
  const outer = asRecord(content)
  const payload = isRecord(outer.contentObj) ? outer.contentObj : outer
  const given = payload.type ?? outer.type ?? type ?? MessageType.text
  return {
    type: (given === MessageType.broadcast ? given : asNumber(given)) satisfies ImPayload['type'],
    text: typeof content === 'string' ? content : asText(payload.content ?? outer.content ?? outer.text),
    payload,
  }
}

function extractSenderWechatUserId(record: LooseRecord) {
  const holders = [record, record.sender, record.user, record.from_user, record.fromUser].map(asRecord)
  return firstText(...holders.flatMap((holder) => [holder.wechat_user_id, holder.wechatUserId, holder.wz_user_id]))
}

function readChannel({ channelID, channel_id, channelType, channel_type }: LooseRecord): ImChannel | undefined {
  const id = asText(channelID ?? channel_id)
  return id ? { channelID: id, channelType: asNumber(channelType ?? channel_type) } : undefined
}

/** Brings a record of the IM client or of the server's history into the one form that the app reads. */
export function toImMessage(value: unknown): ImMessage {
  const record = asRecord(value)
  const payload = asRecord(record.payload)
  const given = record.content ?? record.body ?? payload.content ?? payload.text ?? record.text
  const content = isRecord(given) ? given : asText(given)
  const nickname = firstText(record.nick_name, record.nickname) || undefined
  return {
    fromUID: firstText(record.fromUID, record.FromUID, record.from_uid, record.from),
    channel: readChannel(asRecord(record.channel)),
    type: readContent({ content, type: record.type }).type,
    content,
    messageSeq: asNumber(record.messageSeq ?? record.message_seq) || undefined,
    clientMsgNo: firstText(record.clientMsgNo, record.message_id, record.messageID) || undefined,
    timestamp: asNumber(record.timestamp ?? record.time) || undefined,
    nick_name: nickname,
    nickname,
    avatar: firstText(record.avatar) || undefined,
    wechat_user_id: extractSenderWechatUserId(record) || undefined,
    api_wechat_user_id: firstText(record.api_wechat_user_id, record.apiWechatUserId) || undefined,
    is_block: record.is_block,
    duration: record.duration,
  }
}

/** What tells a message from its repeats; one without a key is never taken for a repeat. */
export const imMessageKey = ({ messageSeq = 0, clientMsgNo }: ImMessage) =>
  messageSeq > 0 ? `seq:${messageSeq}` : clientMsgNo

export function isHeartbeatMessage({ content }: ImMessage) {
  const record = asRecord(isRecord(content) ? content : parseJson(content))
  if (record.content !== 'heartbeat') return false
  return record.type === MessageType.present || (isRecord(content) && record.channelID === SYSTEM_UID)
}
