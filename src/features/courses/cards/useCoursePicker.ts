import { getCurrentScope } from 'vue'
import type { ShareCard } from '@/api/types/chat'
import { toPath } from '@/platform/navigation'

/** Returns the function that opens the course picker. Its card is dropped if the user has left this page by then. */
export function useCoursePicker(receive: (card: ShareCard) => unknown) {
  const scope = getCurrentScope()
  const take = (card: ShareCard) => scope?.active && receive(card)
  return () => toPath('/pages/message/shareColumn', {}, { answers: { shareColumnResult: take } })
}
