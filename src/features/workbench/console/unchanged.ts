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
  contentOf: (item: Item) => unknown[],
  text: string,
) {
  if (!current || !read.data) return
  const [before, now] = [read.data, current].map((item) => JSON.stringify(contentOf(item)))
  if (before === now) return
  read.set(current)
  void alert({ content: text })
  throw new ApiError(text)
}
