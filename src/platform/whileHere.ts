import { ignore } from '@/utils/async'
import { ApiError } from '@/utils/failure'
import { topPage } from './navigation'

/** Ends a task as quietly as a failed request does, in `useBusy`, `useSubmit` and `ignoreApiError`. */
class PageLeftError extends ApiError {}

/**
 * Waits, and ends the task if another page is on top by then: the next step would act there. Every wait of a chain needs
 * it, around its own `.catch`. What must finish in any case keeps a plain `await`.
 */
export async function whileHere<T>(wait: Promise<T>): Promise<T> {
  const page = topPage()
  await wait.catch(ignore)
  if (topPage() !== page) throw new PageLeftError('', { technical: 'The user has left the page' })
  return wait
}

/** For a `catch` around such a task, before it says that something failed. */
export const userHasLeft = (error: unknown) => error instanceof PageLeftError
