import { reactive, toRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { toast } from '@/platform/feedback'
import { ignoreApiError } from '@/utils/failure'
import { errorText } from './answers'
import type { Detail } from './useDetail'

/**
 * A step that runs once at a time. A failed request ends it with a toast, and what was typed stays. The server may have
 * carried it out all the same, so the detail that the step belongs to is loaded again.
 */
export function useAction(failureText: string, detail?: Pick<Detail<unknown>, 'recheck'>) {
  const busy = useBusy()

  function report(error: unknown) {
    ignoreApiError(error)
    toast(errorText(error, failureText))
    return detail?.recheck()
  }

  const run = (step: () => Promise<unknown>) => busy.run(() => step().catch(report))
  return reactive({ active: toRef(busy, 'active'), run })
}
