import { confirm } from '@/platform/feedback'
import { ApiError } from '@/utils/failure'

interface Creation<Result> {
  /** What is created, and by which step, in the words of the question. */
  words: { item: string; step: string }
  /** Makes the one request that creates it. */
  send: () => Promise<Result>
  /** Opens the list in which it would stand. */
  openList: () => unknown
}

/**
 * For a request of which the server makes a new record each time. If no answer comes, it may have gone through all the same,
 * so the user is led to the list before they send it again.
 */
export async function createOnce<Result>({ words: { item, step }, send, openList }: Creation<Result>) {
  async function offerList() {
    const title = `可能已经${step}成功`
    const content = `没有收到服务器的答复，请先查看${item}，以免重复${step}。`
    if (await confirm({ title, content, cancelText: '知道了', confirmText: `查看${item}` })) await openList()
  }

  try {
    return await send()
  } catch (error) {
    if (error instanceof ApiError && error.unanswered) void offerList()
    throw error
  }
}
