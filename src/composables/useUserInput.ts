import { onScopeDispose } from 'vue'
import { trackInput } from '@/platform/leadAway'

/**
 * For a control on which the user chooses something worth keeping. Call the result at each choice. Typing is noted by itself.
 * `isFilled` tells whether the control still has something that would be lost.
 */
export function useUserInput(isFilled: () => boolean) {
  const { note, forget } = trackInput(isFilled)
  onScopeDispose(forget)
  return note
}
