/*
 * Builds the chat line for a text message, or gives undefined when this reader should see none.
 * buildChatRow settles text, mute and sender before it asks liveImNick for the name. The chat feed
 * also calls liveImNick by itself for texts it has parsed before, to catch a changed name without
 * building the row again.
 */
import type { LiveChatRow } from '@/api/types/liveChat'
import { MessageType } from '@/utils/imMessage'
import { isSystemUid, sameImUid } from '@/utils/imUid'
import { asNumber, asRecord, asText, firstText, isRecord, parseJson, type LooseRecord } from '@/utils/loose'
import { liveImRowId } from './keys'
import { SYSTEM_NICK, type LiveReader, type RoomMessage } from './message'

const LONGEST_UID_NICK = 24

function messageIsBlocked({ fields, content, payload }: RoomMessage) {
  const body = payload ?? asRecord(isRecord(content) ? content : parseJson(content))
  // A false on the message itself wins over the body, since only null and undefined fall through.
  return Boolean(fields.is_block ?? body.is_block)
}

function textOf({ fields, content, payload }: RoomMessage) {
  if (!isRecord(content)) return asText(content)
  // A call signal gives an empty text, and buildChatRow drops rows without text.
  const isCallSignal = asNumber(payload?.type ?? content.type ?? fields.type) === MessageType.callSignal
  return isCallSignal ? '' : asText(payload?.content ?? content.content ?? content.text)
}

const nicknameOf = (user: LooseRecord) => firstText(user.nick_name ?? user.nickname)
const wechatIdOf = (user: LooseRecord) => firstText(user.wechat_user_id ?? user.wechatUserId ?? user.wz_user_id)

/** The name before a chat text. It can change after the message has arrived, when the user cache learns of its sender. */
export function liveImNick(message: RoomMessage, reader: LiveReader) {
  if (isSystemUid(message.sender)) return SYSTEM_NICK
  if (sameImUid(message.sender, reader.uid)) return '我'

  const { fields, sender } = message
  const cached = asRecord(reader.cachedUser(sender))
  // A name sent with the message goes before the cached one.
  const nickname = nicknameOf(fields) || nicknameOf(cached)
  if (nickname) return nickname

  const wechatId = firstText(
    wechatIdOf(fields),
    wechatIdOf(asRecord(fields.sender || fields.user || fields.from_user || fields.fromUser)),
    fields.api_wechat_user_id ?? fields.apiWechatUserId,
    cached.wechat_user_id ?? cached.wechatUserId,
  )
  if (wechatId) return `游客${wechatId}`
  // A sender "im:42" shows as "42"; when nothing is left, the general word for a viewer stands in.
  return sender.replace(/^im:/i, '').trim().slice(0, LONGEST_UID_NICK) || '观众'
}

export function buildChatRow(message: RoomMessage, reader: LiveReader): LiveChatRow | undefined {
  const text = textOf(message).trim()
  const mine = sameImUid(message.sender, reader.uid)
  const blocked = messageIsBlocked(message)
  // A muted sender should not notice the ban, so their text shows to them and to nobody else.
  if (!text || (blocked && !mine)) return undefined
  if (isSystemUid(message.sender) && !reader.managerView) return undefined

  const nick = liveImNick(message, reader)
  // is_block has to be set even when it is false, because the chat feed recognises a chat text by
  // its being defined.
  return {
    id: liveImRowId(message.fields),
    fromUid: message.sender,
    nick,
    text,
    mine,
    is_block: blocked,
    system: nick === SYSTEM_NICK,
  }
}
