import type { LiveChatBatch, LiveChatRow } from '@/api/types/liveChat'
import { asRecord, isPresent } from '@/utils/loose'
import { liveImNick } from './chatRow'
import { liveImMessageKey, trimSeenKeys } from './keys'
import { readMessage, type LiveReader } from './message'
import { parseLiveImRow } from './parseLiveImRow'

/** Only chat texts have `is_block`. Only their sender's name can change later; a notice's cannot. */
const isChatText = (row: LiveChatRow) => row.is_block !== undefined

/**
 * Turns the successive states of a channel's message list into batches of rows, parsing each message once.
 * The first state is the history, even when it is empty; what comes later is news, whose signals count.
 */
export function createChatFeed() {
  let seenKeys = new Set<string>()
  /** The rows of the messages that are still in the list. */
  let rows = new Map<string, LiveChatRow>()
  let awaitingFirstFlush = true

  return function flush(messages: readonly unknown[], reader: LiveReader): LiveChatBatch[] {
    const current = new Map<string, LiveChatRow>()
    const earlier: LiveChatRow[] = []
    const news: LiveChatRow[] = []
    let renamed = false

    function withCurrentNick(row: LiveChatRow | undefined, message: unknown) {
      if (!row || !isChatText(row)) return row
      const nick = liveImNick(readMessage(asRecord(message)), reader)
      renamed ||= nick !== row.nick
      return nick === row.nick ? row : { ...row, nick }
    }

    for (const message of messages) {
      const key = liveImMessageKey(message)
      const seen = seenKeys.has(key)
      const row = seen ? withCurrentNick(rows.get(key), message) : parseLiveImRow(message, reader)
      seenKeys.add(key)
      if (!row || current.has(key)) continue
      current.set(key, row)
      if (seen) earlier.push(row)
      else news.push(row)
    }
    seenKeys = trimSeenKeys(seenKeys)
    rows = current

    if (awaitingFirstFlush) {
      awaitingFirstFlush = false
      return [{ replace: true, messages: news }]
    }
    // New rows go in a batch of their own, because signals in a replacing batch open no modal.
    return [
      renamed ? { replace: true, messages: earlier } : undefined,
      news.length > 0 ? { replace: false, messages: news } : undefined,
    ].filter(isPresent)
  }
}
