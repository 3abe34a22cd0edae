import { reactive, toRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { ignoreApiError } from '@/utils/failure'
import { errorText } from './answers'

/** A step that runs once at a time. A failed request ends it with a toast, and what was typed stays. */
export function useAction(failureText: string) {
  const busy = useBusy()

  function report(error: unknown) {
    ignoreApiError(error)
    toast(errorText(error, failureText))
  }

  const run = (step: () => Promise<unknown>) => busy.run(() => withLoading(() => step().catch(report)))
  return reactive({ active: toRef(busy, 'active'), run })
}
