import { computed, ref, shallowRef } from 'vue'
import type { ChatLine } from '@/api/types/chat'
import { isReceipt } from './chatLine'

export type Timeline = ReturnType<typeof createTimeline>

const bodyOf = ({ flow, msgType, content, imageUrl, shareObj }: ChatLine) =>
  JSON.stringify([flow, msgType, content, imageUrl, shareObj?.qrCodeId])

/** History records carry no id, so a repeat is recognised by its time, to the second, and its body. */
const fingerprintOf = (line: ChatLine) => `${Math.floor(line.time / 1000)}${bodyOf(line)}`

/** The phone's clock and the server's need not agree. */
const CLOCK_DIFFERENCE_MS = 60_000

const latestTime = (lines: ChatLine[]) => lines.reduce((latest, { time }) => Math.max(latest, time), 0)

/** Reuses the id of the matching known line, but only once: the same text may have been sent twice within a second. */
function withKnownId(line: ChatLine, ids: Map<string, string>) {
  const id = ids.get(fingerprintOf(line))
  ids.delete(fingerprintOf(line))
  return id ? { ...line, id } : line
}

/** The lines of one chat, from its three sources: the history, the IM connection and the user's own sends. */
export function createTimeline(pending = shallowRef<ChatLine[]>([])) {
  const history = shallowRef<ChatLine[]>([])
  const live = shallowRef<ChatLine[]>([])
  const liveReceiptTime = ref(-Infinity)
  let inHistory = new Set<string>()

  const sorted = computed(() => [...history.value, ...live.value, ...pending.value].sort((a, b) => a.time - b.time))
  const lines = computed(() => sorted.value.filter((line) => !isReceipt(line)))

  /** The user's own lines that no reply or receipt has followed yet. */
  const unanswered = computed(() => {
    const lastIncoming = sorted.value.map(({ flow }) => flow).lastIndexOf('in')
    return new Set(sorted.value.slice(lastIncoming + 1))
  })

  function isRead(line: ChatLine) {
    if (line.is_read === undefined) return !unanswered.value.has(line)
    return line.is_read || line.time <= liveReceiptTime.value
  }

  /**
   * A line whose answer was too slow counts as failed, and may still have an echo. In the history the same words may be older
   * than a line that has not been sent yet.
   */
  function dropPendingOf(echo: ChatLine, { isLive = false } = {}) {
    const alike = pending.value.filter((line) => bodyOf(line) === bodyOf(echo))
    const recent = alike.filter((line) => echo.time > line.time - CLOCK_DIFFERENCE_MS)
    const original =
      (isLive ? alike : recent).find((line) => !line.failed) ??
      alike.find((line) => !line.failed && !line.sending) ??
      recent[0]
    if (original) pending.value = pending.value.filter((line) => line !== original)
  }

  /**
   * Merges in the newest page of the history, which may hold messages missed while the chat was not listening.
   * Known lines keep their ids, and older lines stay unless there is a gap between them and the page. So a page with
   * nothing new leaves the view as it is.
   */
  function replaceHistory(page: ChatLine[]) {
    const known = [...history.value, ...live.value]
    const ids = new Map(known.map((line) => [fingerprintOf(line), line.id]))
    page.filter((line) => !ids.has(fingerprintOf(line))).forEach((line) => dropPendingOf(line))

    const inPage = new Set(page.map(fingerprintOf))
    const others = known.filter((line) => !inPage.has(fingerprintOf(line)))
    const [first] = page
    const older = first && ids.has(fingerprintOf(first)) ? others.filter(({ time }) => time <= first.time) : []
    const pageUntil = latestTime(page)

    history.value = [...older, ...page.map((line) => withKnownId(line, ids))]
    live.value = live.value.filter((line) => line.time >= pageUntil && others.includes(line) && !older.includes(line))
    inHistory = new Set(history.value.map(fingerprintOf))
  }

  /** Adds an older page and returns how many of its lines were new. Pages overlap, as each new message shifts them. */
  function prependHistory(page: ChatLine[]) {
    const inLive = new Set(live.value.map(fingerprintOf))
    const older = page.filter((line) => !inHistory.has(fingerprintOf(line)) && !inLive.has(fingerprintOf(line)))
    for (const line of older) inHistory.add(fingerprintOf(line))
    history.value = [...older, ...history.value]
    return older.length
  }

  function addLive(line: ChatLine) {
    if (line.flow === 'in' && isReceipt(line)) liveReceiptTime.value = line.time
    dropPendingOf(line, { isLive: true })
    if (!inHistory.has(fingerprintOf(line))) live.value = [...live.value, line]
  }

  /** Returns the function that changes the line, for as long as its echo has not replaced it. */
  function addPending(line: ChatLine) {
    pending.value = [...pending.value, line]
    return (change: Partial<ChatLine>) => {
      pending.value = pending.value.map((other) => (other.id === line.id ? { ...other, ...change } : other))
    }
  }

  return { lines, isRead, replaceHistory, prependHistory, addLive, addPending }
}
