import { onScopeDispose } from 'vue'
import type { ShareCard } from '@/api/types/chat'
import { offAll, on } from '@/platform/events'
import { toPath } from '@/platform/navigation'

/** Returns the function that opens the course picker. Of several pages on the stack, only its opener gets the card. */
export function useCoursePicker(receive: (card: ShareCard) => unknown) {
  let stopListening: (() => void) | undefined
  onScopeDispose(() => stopListening?.())

  return function openPicker() {
    offAll('shareColumnResult')
    stopListening = on('shareColumnResult', receive)
    return toPath('/pages/message/shareColumn')
  }
}
