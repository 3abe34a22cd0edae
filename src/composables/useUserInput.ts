import { onScopeDispose } from 'vue'
import { holdInput } from '@/store/leadAway'

/**
 * For a control that forms use. Call the result whenever the user fills it in: whatever closes the page by itself then asks
 * first, as long as `isOpen` holds.
 */
export function useUserInput(isOpen: () => boolean) {
  let isFilled = false
  onScopeDispose(holdInput(() => isFilled && isOpen()))
  return () => void (isFilled = true)
}
