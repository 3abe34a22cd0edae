import { onScopeDispose } from 'vue'
import { createLatest } from '@/utils/async'

/** `const isLatest = latest.begin()` before a load, `if (!isLatest()) return` after it. Leaving the page supersedes all. */
export function useLatest() {
  const latest = createLatest()
  onScopeDispose(latest.cancel)
  return latest
}
