import { asText, firstText, isRecord, type LooseRecord } from '@/utils/loose'
import { positive } from './message'

const MOST_SEEN_KEYS = 600
const KEPT_SEEN_KEYS = 400
const RECORD_DIGEST_LENGTH = 160
const TEXT_DIGEST_LENGTH = 120

const sequenceOf = (fields: LooseRecord) => positive(fields.messageSeq ?? fields.message_seq)
const clientNumberOf = (fields: LooseRecord) => fields.clientMsgNo ?? fields.message_id ?? fields.messageID

const freshKey = () => `${Date.now()}-${Math.random()}`

const digestOf = (content: unknown) =>
  isRecord(content)
    ? JSON.stringify(content).slice(0, RECORD_DIGEST_LENGTH)
    : asText(content).slice(0, TEXT_DIGEST_LENGTH)

/** Tells raw messages apart: the same message gives the same key, from history or live. */
export function liveImMessageKey(message: unknown) {
  if (!isRecord(message)) return '∅'
  const sequence = sequenceOf(message)
  if (sequence) return `seq:${sequence}`
  const clientNumber = firstText(clientNumberOf(message))
  if (clientNumber) return clientNumber

  const time = firstText(message.timestamp ?? message.time)
  const sender = asText(message.fromUID ?? message.from_uid ?? message.FromUID ?? message.from)
  return time ? `t:${time}:f:${sender}` : `noid:${sender}:${digestOf(message.content)}`
}

/**
 * The id of a message's line in the chat list, and the key by which receivers recognise a signal that they have already
 * acted on. The sequence comes first: the history names a message by another client number than its live copy.
 */
export const liveImRowId = (fields: LooseRecord) =>
  firstText(sequenceOf(fields), fields.clientMsgNo, fields.message_id, fields.messageID) || freshKey()

/** Keeps the set of seen keys bounded, by forgetting the oldest. */
export const trimSeenKeys = (keys: Set<string>) =>
  keys.size <= MOST_SEEN_KEYS ? keys : new Set([...keys].slice(-KEPT_SEEN_KEYS))
