import { reactive, ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { emit } from '@/platform/events'
import { toastError } from '@/platform/feedback'
import { goBackOrHome } from '@/platform/navigation'
import type { Checked } from './forms'

/** Sends a form at most once with success, then tells the order's page and goes back to it. */
export function useSubmission() {
  const busy = useBusy()
  const isSent = ref(false)

  async function submit<Body>(form: Checked<Body>, send: (body: Body) => Promise<unknown>) {
    if (isSent.value) return
    if ('refusal' in form) return toastError(form.refusal)
    await busy.run(async () => {
      await send(form.body)
      isSent.value = true
      emit('updateOrderAfterSaleState')
      await goBackOrHome()
    })
  }

  return reactive({ busy, submit })
}
