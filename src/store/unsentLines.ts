import { shallowRef, type ShallowRef } from 'vue'
import type { ChatLine } from '@/api/types/chat'

const chats = new Map<string, ShallowRef<ChatLine[]>>()

/**
 * The user's own lines in the chat with one peer that are on their way or have failed. They outlive the chat's page, since a
 * sending may fail after the user has left.
 */
export function unsentLines(peerUnionId: string) {
  const lines = chats.get(peerUnionId) ?? shallowRef([])
  chats.set(peerUnionId, lines)
  // What has been sent since the last visit is in the history.
  lines.value = lines.value.filter(({ sending, failed }) => sending || failed)
  return lines
}

export const forgetUnsentLines = () => chats.clear()
