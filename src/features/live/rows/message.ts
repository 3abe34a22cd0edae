import { MessageType } from '@/utils/imMessage'
import { isSystemUid } from '@/utils/imUid'
import { asNumber, asRecord, asText, isRecord, type LooseRecord } from '@/utils/loose'

export const SYSTEM_NICK = '系统消息'

/** The user for whom messages are turned into rows. */
export interface LiveReader {
  /** The user's own IM uid. */
  uid: string
  unionId: string
  phone: string
  /** The room is shown to one of its managers. */
  managerView: boolean
  /** What the IM user cache holds of a sender. */
  cachedUser(uid: string): object | undefined
}

/** A message of a room's channel. History, live packets and older servers each name its parts differently. */
export interface RoomMessage {
  fields: LooseRecord
  sender: string
  content: unknown
  /** The custom payload, where the IM client has decoded one. */
  payload?: LooseRecord
  type: number
}

export function readMessage(fields: LooseRecord): RoomMessage {
  const wrapped = asRecord(fields.payload)
  const content = fields.content || fields.body || wrapped.content || wrapped.text || fields.text || ''
  const decoded = asRecord(content)
  const payload = isRecord(decoded.contentObj) ? decoded.contentObj : undefined
  const type = payload?.type ?? decoded._contentType ?? decoded.realContentType ?? decoded.type ?? fields.type
  return {
    fields,
    sender: asText(fields.fromUID || fields.FromUID || fields.from_uid || fields.from),
    content,
    payload,
    type: asNumber(type, MessageType.text),
  }
}

/** Any viewer can send a message of any type, but only the server speaks for the room. */
export const isFromServer = ({ sender }: RoomMessage) => !sender || isSystemUid(sender)

/** The value as a number when it is above zero. */
export const positive = (value: unknown) => (asNumber(value) > 0 ? asNumber(value) : undefined)
