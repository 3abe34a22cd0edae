import { onMounted } from 'vue'
import { usePageHide, usePageShow } from '@/composables/usePageShow'
import type { RoomQuery } from './course'
import { createRoom } from './room'
import type { RoomRules } from './roomRules'

/** A room that opens with its page and follows it to the back and the front. */
export function useRoom(rules: RoomRules, query: RoomQuery) {
  const room = createRoom(rules, query)
  onMounted(room.open)
  usePageShow(room.gate.onShow)
  usePageHide(room.gate.onHide)
  return room
}
