import { onMounted } from 'vue'
import { useAppEvent } from '@/composables/useAppEvent'
import { usePageHide, usePageShow } from '@/composables/usePageShow'
import { useLinkIds } from '@/features/app/links/useLinkIds'
import type { RoomQuery } from './course'
import { createRoom } from './room'
import type { RoomRules } from './roomRules'

/** A room that opens with its page and follows it to the back and the front. */
export function useRoom(rules: RoomRules, query: RoomQuery) {
  const room = createRoom(rules, query)
  useLinkIds({ live_id: query.id, campPeriod: query.period_id })
  onMounted(room.open)
  // It may have failed for want of the sign-in.
  useAppEvent('loginUpdata', () => room.course.failure?.onRetry?.())
  usePageShow(room.gate.onShow)
  usePageHide(room.gate.onHide)
  return room
}
