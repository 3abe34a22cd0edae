import { alert, confirm } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'

interface Creation<Result> {
  /** What is created, and by which step, in the words of its questions. */
  words: { item: string; step: string }
  /** Tells it from others, and for whom it is. Creating the same again must give the same key. */
  key: string
  /** Makes the one request that creates it. */
  send: () => Promise<Result>
  /** Opens the list in which it would stand. */
  openList: () => unknown
}

/** By then whoever missed it has found it in its list. */
const ASKED_FOR_MS = 24 * 3_600_000

const marks = () =>
  Object.entries(storage.get('unanswered_orders') ?? {}).filter(([, sentAt]) => Date.now() - sentAt < ASKED_FOR_MS)
const setMarks = (kept: [string, number][]) => storage.set('unanswered_orders', Object.fromEntries(kept))

/**
 * Guards against creating something twice, since the server makes a new record of every request.
 * One whose request got no answer stays marked for a day, unless it is created again or the user signs out. Creating it again
 * asks first, and resolves with undefined if the user chooses to look at the list instead.
 */
export async function createOnce<Result>({
  words,
  key,
  send,
  openList,
}: Creation<Result>): Promise<Result | undefined> {
  const { item, step } = words
  const title = `可能已经${step}成功`
  const isRepeated = marks().some(([marked]) => marked === key)
  if (isRepeated) {
    const content = `上一次${step}没有收到答复，请先查看${item}，以免重复。`
    // Dismissing a modal counts as cancelling it, so the step has to be the confirm button.
    const again = await confirm({ title, content, cancelText: `查看${item}`, confirmText: `重新${step}` })
    if (!again) return void (await openList())
  }

  setMarks([...marks(), [key, Date.now()]])
  const unmark = () => setMarks(marks().filter(([marked]) => marked !== key))
  try {
    const result = await send()
    unmark()
    return result
  } catch (error) {
    if (error instanceof ApiError && error.unanswered)
      void alert({ title, content: `没有收到服务器的答复，请先到${item}列表查看，以免重复${step}。` })
    else if (!isRepeated) unmark()
    throw error
  }
}
