import { alert } from '@/platform/feedback'
import { ApiError } from '@/utils/failure'

interface Read<Item> {
  data: Item | undefined
  set: (item: Item) => void
}

/** Ends a decision on what has changed since the doctor has read it, shows it as it is now, and says so. */
export function requireUnchanged<Item>(
  read: Read<Item>,
  current: Item | null | undefined,
  contentOf: (item: Item) => string,
  text: string,
) {
  if (!current || !read.data) return
  if (contentOf(read.data) === contentOf(current)) return
  read.set(current)
  void alert({ content: text })
  throw new ApiError(text)
}
