/*
 * Reads a page of the server's history, whose fields go by several names, into lines and the
 * profiles found beside them. `readHistoryPage` yields the entries oldest first, and
 * `learnProfiles` relies on that order, as it takes the newest from the end.
 */
import { parseServerTime } from '@/utils/date'
import { MessageType, readContent } from '@/utils/imMessage'
import { asList, asNumber, asRecord, asText, firstText, isRecord, isTrue, type LooseRecord } from '@/utils/loose'
import { createLine, type MessageBody } from './chatLine'
import type { Parties, Profile } from './parties'

const RECORDS_TO_LEARN_FROM = 5
const UNREAD_FORMS: unknown[] = [false, 0, 'false']

export type HistoryEntry = ReturnType<typeof readRecord>

function readBody(record: LooseRecord): MessageBody {
  const type = record.type ?? record.msg_type ?? record.message_type
  const content = record.content ?? record.body ?? record.text ?? record.message
  const url = firstText(record.url, record.image_url)

  // A broadcast's content is unpacked by `readContent`, and a url in its payload goes before that
  // of the record.
  if (type === MessageType.broadcast) {
    const { text, payload } = readContent({ content: isRecord(content) ? content : asText(content) })
    return { type, text, url: firstText(payload.url, url) }
  }
  // A record without a type counts as text, and a file shows its name whatever its content says.
  const number = asNumber(type, MessageType.text)
  const text = isRecord(content) ? (content.text ?? content.content) : content
  return { type: number, text: asText(number === MessageType.file ? record.file_name : text), url }
}

/**
 * Has three outcomes: undefined means that the record does not say, which must not be taken for
 * unread.
 */
function readFlag(value: unknown) {
  if (isTrue(value)) return true
  return UNREAD_FORMS.includes(value) ? false : undefined
}

function readRecord(record: LooseRecord, isOwn: Parties['isOwn']) {
  const senderUid = firstText(record.from_uid, record.fromUID, record.from, record.sender_uid)
  const time = record.timestamp ?? record.time ?? record.created_at ?? record.send_time ?? record.date_created
  const sender = { avatar: firstText(record.avatar), nickname: firstText(record.nickname, record.nick_name) }
  const receiver = { avatar: firstText(record.receiver_avatar), nickname: firstText(record.receiver_nickname) }
  const line = createLine('history', readBody(record), {
    flow: isOwn(senderUid) ? 'out' : 'in',
    avatar: sender.avatar,
    time: parseServerTime(time) ?? 0,
    is_read: readFlag(record.is_read ?? record.isRead),
  })
  return { line, sender, receiver }
}

/** One page of the history, oldest first whichever way the server lists it. */
export function readHistoryPage(data: unknown, isOwn: Parties['isOwn']) {
  const { messages, list, has_more } = asRecord(data)
  const entries = asList(messages ?? list ?? data).map((record) => readRecord(asRecord(record), isOwn))
  // Sorting by time is not enough: messages of the same second would keep the server's reversed order.
  const isNewestFirst = (entries[0]?.line.time ?? 0) > (entries[entries.length - 1]?.line.time ?? 0)
  // An empty page, or one with equal times at both ends, keeps its order. `map` has made a new
  // array, so reversing it leaves the server's data alone.
  return { entries: isNewestFirst ? entries.reverse() : entries, hasMore: isTrue(has_more) }
}

function fillIn(profile: Profile, { avatar, nickname }: Profile) {
  profile.avatar ||= avatar
  profile.nickname ||= nickname
}

export function learnProfiles(entries: HistoryEntry[], { self, peer }: Record<'self' | 'peer', Profile>) {
  // Goes through the newest five, newest first, so that recent values win. `slice` copies, which
  // keeps `reverse` away from the caller's list.
  for (const { line, sender, receiver } of entries.slice(-RECORDS_TO_LEARN_FROM).reverse()) {
    fillIn(line.flow === 'out' ? self : peer, sender)
    fillIn(line.flow === 'out' ? peer : self, receiver)
    // The search ends once both pictures are known, even if a nickname is still empty.
    if (self.avatar && peer.avatar) return
  }
}
