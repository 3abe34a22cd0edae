import type { LiveChatRow, LiveRoomNotice } from '@/api/types/liveChat'
import { MessageType } from '@/utils/imMessage'
import { asNumber, asRecord, isRecord, parseJson } from '@/utils/loose'
import { buildChatRow } from './chatRow'
import { checkinRowFromType } from './checkinRow'
import { isFromServer, readMessage, type LiveReader, type RoomMessage } from './message'
import { buildNoticeRow, subTypeOf } from './noticeRow'

const asNotice = (value: unknown) =>
  isRecord(value) && asNumber(value.type) === MessageType.notice ? value : undefined

function findNotice(message: RoomMessage): LiveRoomNotice | undefined {
  const { type, content, payload } = message
  const isTyped = type === MessageType.notice
  const typed = isTyped ? (payload ?? asNotice(asRecord(content).content)) : undefined
  const notice = typed ?? asNotice(parseJson(content))
  if (!notice || isFromServer(message)) return notice
  // The server may announce an opening under the anchor's uid. Who acts on one asks for the room first.
  return isTyped && subTypeOf(notice) === 'open_live' ? notice : undefined
}

/** Turns one message of a room's channel into a row for this reader, or into nothing. It keeps no state. */
export function parseLiveImRow(raw: unknown, reader: LiveReader): LiveChatRow | undefined {
  if (!isRecord(raw)) return undefined
  const message = readMessage(raw)
  if (message.type === MessageType.callSignal) return undefined

  const isCheckin = message.type === MessageType.liveCheckin && isFromServer(message)
  const checkin = isCheckin && checkinRowFromType(message, reader)
  if (checkin) return checkin

  const notice = findNotice(message)
  return notice ? buildNoticeRow(message, notice, reader) : buildChatRow(message, reader)
}
