import type { LiveChatRow, LiveRoomNotice } from '@/api/types/liveChat'
import { MessageType } from '@/utils/imMessage'
import { isSystemUid } from '@/utils/imUid'
import { asNumber, asRecord, isRecord, parseJson } from '@/utils/loose'
import { buildChatRow } from './chatRow'
import { checkinRowFromType } from './checkinRow'
import { readMessage, type LiveReader, type RoomMessage } from './message'
import { buildNoticeRow } from './noticeRow'

const asNotice = (value: unknown) =>
  isRecord(value) && asNumber(value.type) === MessageType.notice ? value : undefined

function findNotice(message: RoomMessage): LiveRoomNotice | undefined {
  const { type, content, payload, sender } = message
  if (type === MessageType.notice) return payload ?? asNotice(asRecord(content).content) ?? asNotice(parseJson(content))
  // Anyone can type a notice's JSON into the chat, so a plain text counts as a notice only when the server sent it.
  return !sender || isSystemUid(sender) ? asNotice(parseJson(content)) : undefined
}

/** Turns one message of a room's channel into a row for this reader, or into nothing. It keeps no state. */
export function parseLiveImRow(raw: unknown, reader: LiveReader): LiveChatRow | undefined {
  if (!isRecord(raw)) return undefined
  const message = readMessage(raw)
  if (message.type === MessageType.callSignal) return undefined

  const checkin = message.type === MessageType.liveCheckin && checkinRowFromType(message, reader)
  if (checkin) return checkin

  const notice = findNotice(message)
  return notice ? buildNoticeRow(message, notice, reader) : buildChatRow(message, reader)
}
