import { onScopeDispose } from 'vue'
import { createLatest } from '@/utils/async'

/**
 * Drops outdated answers: call `const isLatest = latest.begin()` before a load and `if (!isLatest()) return` after it.
 * Leaving the page outdates every load.
 */
export function useLatest() {
  const latest = createLatest()
  onScopeDispose(latest.cancel)
  return latest
}
