import { effectScope, shallowRef, watch, type ShallowRef } from 'vue'
import type { ChatLine } from '@/api/types/chat'
import { storage } from '@/platform/storage'
import { asList } from '@/utils/loose'

const FROM_LAST_RUN = 'last-run-'

const chats = new Map<string, ShallowRef<ChatLine[]>>()
/** Not the page's own, which ends with it. */
const watching = effectScope(true)

const unsentOf = (lines: ChatLine[]) => lines.filter(({ sending, failed }) => sending || failed)

/** Nobody sends these any more. One that had gone out before the app was closed is in the history, which replaces it. */
const linesOfLastRun = (peerUnionId: string) =>
  asList(storage.get('unsent_lines')?.[peerUnionId]).map((line, index) => ({
    ...line,
    id: `${FROM_LAST_RUN}${index}`,
    sending: false,
    failed: true,
  }))

/**
 * Follows each change, as the system may close the app at any time. What has been sent by then must not come back as failed.
 * The next run shows the lines once more.
 */
function store() {
  const ofOtherChats = Object.entries(storage.get('unsent_lines') ?? {}).filter(([peer]) => !chats.has(peer))
  const ofThisRun = [...chats].map(
    ([peer, lines]) => [peer, unsentOf(lines.value).filter(({ id }) => !id.startsWith(FROM_LAST_RUN))] as const,
  )
  const kept = [...ofOtherChats, ...ofThisRun].filter(([, lines]) => lines.length)
  if (kept.length) storage.set('unsent_lines', Object.fromEntries(kept))
  else storage.remove('unsent_lines')
}

function open(peerUnionId: string) {
  const lines = shallowRef(linesOfLastRun(peerUnionId))
  chats.set(peerUnionId, lines)
  watching.run(() => watch(lines, store))
  return lines
}

/**
 * The user's own lines in the chat with one peer that are on their way or have failed. They outlive the chat's page, since a
 * sending may fail after the user has left.
 */
export function unsentLines(peerUnionId: string) {
  const lines = chats.get(peerUnionId) ?? open(peerUnionId)
  // What has been sent since the last visit is in the history.
  lines.value = unsentOf(lines.value)
  return lines
}

export const forgetUnsentLines = () => chats.clear()
