import { onScopeDispose, ref } from 'vue'
import { watchKeyboardHeight } from '@/platform/keyboard'

/** In px, for a page that keeps its input above the keyboard by itself. */
export function useKeyboardHeight() {
  const height = ref(0)
  onScopeDispose(watchKeyboardHeight((px) => (height.value = px)))
  return height
}
