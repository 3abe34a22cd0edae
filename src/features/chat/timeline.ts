import { computed, ref, shallowRef } from 'vue'
import { isReceipt, type ChatLine } from './chatLine'

export type Timeline = ReturnType<typeof createTimeline>

const bodyOf = ({ flow, msgType, content, imageUrl, shareObj }: ChatLine) =>
  JSON.stringify([flow, msgType, content, imageUrl, shareObj?.qrCodeId])

/** History records carry no id, so a message that comes twice is known by its second and its body. */
const fingerprintOf = (line: ChatLine) => `${Math.floor(line.time / 1000)}${bodyOf(line)}`

const latestTime = (lines: ChatLine[]) => lines.reduce((latest, { time }) => Math.max(latest, time), 0)

/** The lines of one chat, from its three sources: the history, the IM connection and the user's own sends. */
export function createTimeline() {
  const history = shallowRef<ChatLine[]>([])
  const live = shallowRef<ChatLine[]>([])
  const pending = shallowRef<ChatLine[]>([])
  const liveReceiptTime = ref(-Infinity)
  let inHistory = new Set<string>()

  const sorted = computed(() => [...history.value, ...live.value, ...pending.value].sort((a, b) => a.time - b.time))
  const lines = computed(() => sorted.value.filter((line) => !isReceipt(line)))

  /** The own lines that no reply and no receipt has followed yet. */
  const unanswered = computed(() => {
    const lastIncoming = sorted.value.map(({ flow }) => flow).lastIndexOf('in')
    return new Set(sorted.value.slice(lastIncoming + 1))
  })

  function isRead(line: ChatLine) {
    if (line.is_read === undefined) return !unanswered.value.has(line)
    return line.is_read || line.time <= liveReceiptTime.value
  }

  function dropPendingOf(echo: ChatLine) {
    const original = pending.value.find((line) => !line.failed && bodyOf(line) === bodyOf(echo))
    if (original) pending.value = pending.value.filter((line) => line !== original)
  }

  /** Starts over from the newest page, which may hold what was missed while the page was not listening. */
  function replaceHistory(page: ChatLine[]) {
    const knownUntil = latestTime([...history.value, ...live.value])
    const pageUntil = latestTime(page)
    page.filter(({ time }) => time > knownUntil).forEach(dropPendingOf)
    inHistory = new Set(page.map(fingerprintOf))
    history.value = page
    live.value = live.value.filter((line) => line.time >= pageUntil && !inHistory.has(fingerprintOf(line)))
  }

  /** Returns how many lines were new: every message since the first page pushes a known one onto the next. */
  function prependHistory(page: ChatLine[]) {
    const inLive = new Set(live.value.map(fingerprintOf))
    const older = page.filter((line) => !inHistory.has(fingerprintOf(line)) && !inLive.has(fingerprintOf(line)))
    for (const line of older) inHistory.add(fingerprintOf(line))
    history.value = [...older, ...history.value]
    return older.length
  }

  function addLive(line: ChatLine) {
    if (inHistory.has(fingerprintOf(line))) return
    if (line.flow === 'in' && isReceipt(line)) liveReceiptTime.value = line.time
    dropPendingOf(line)
    live.value = [...live.value, line]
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
