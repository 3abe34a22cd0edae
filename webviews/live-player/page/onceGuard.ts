import { firstText } from '@/utils/loose'

/** Returns the test "is this the first time?" for message keys. A signal without a key is always new. */
export function createOnceGuard() {
  const seen = new Set<string>()

  return (msgKey: unknown) => {
    const key = firstText(msgKey)
    if (seen.has(key)) return false
    if (key) seen.add(key)
    return true
  }
}
