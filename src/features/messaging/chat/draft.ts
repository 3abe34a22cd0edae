import { ref, watch } from 'vue'
import { storage } from '@/platform/storage'

/** What stands in the input of a chat. It outlives the page and a restart, and ends with the session. */
export function useDraft(peerUnionId: string) {
  const stored = storage.item('chat_draft_', peerUnionId)
  const draft = ref(stored.get() ?? '')
  watch(draft, (text) => (text ? stored.set(text) : stored.remove()))
  return draft
}
