/*
 * Runs the complaint form across its trips to the order and reason pickers, and sends it in the
 * end. The values survive a trip in storage: `leaveFor` writes them and the next opening restores
 * them, while a chosen reason comes back through storage of its own when the page shows. Sending
 * may pause to ask about a blank phone number.
 */
import { reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { usePageShow } from '@/composables/usePageShow'
import { useSubmit } from '@/composables/useSubmit'
import { toast } from '@/platform/feedback'
import { redirectTo } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { failureText } from '@/utils/failure'
import { asText, sameId } from '@/utils/loose'
import { phoneProblem, restoreForm, toNewComplaint } from './complaintForm'
import { CHOOSER_PATH, ORDER_PICKER_PATH, type StepQuery } from './steps'

/** `whenUploaded` is that of the form's `PictureList`. */
export function useComplaintForm(query: StepQuery, whenUploaded: () => Promise<string | undefined> | undefined) {
  const { type, state, orderId } = query
  const form = reactive(restoreForm(storage.take('complainFormData'), query.category))
  const picked = storage.get('selectedOrderInfo')
  // The stored order may stem from an earlier choice, so it counts only if it is the one that the
  // query names.
  const order = sameId(picked?.id, orderId) ? picked : undefined
  const asksForPhone = ref(false)
  const page = useLeave()
  const leaving = useBusy()

  usePageShow(() => {
    const chosen = storage.take('selectedComplaintReason')
    if (chosen) Object.assign(form, { reason: asText(chosen.reason), reasonId: asText(chosen.reasonId) })
  })

  /** Leaves for a picker page and saves the values, which `restoreForm` reads when the form opens again. */
  const leaveFor = (path: string, next: StepQuery): Promise<void> =>
    leaving.run(async () => {
      // Once a complaint is being sent or has been sent, its values must not be saved for another
      // form.
      if (submit.active || submit.done) return
      // Uploads under way are awaited before the form becomes JSON. A lost picture does not stop
      // the trip, though it does stop `send`.
      await whenUploaded()
      await page.now(() => {
        storage.set('complainFormData', JSON.stringify(form))
        return redirectTo(path, { ...next, state, orderId })
      })
    })

  function checkPhone() {
    const problem = phoneProblem(form.phone)
    if (problem) toast(problem, { duration: 2000 })
  }

  async function send({ withoutPhone = false } = {}) {
    // A blank number first raises the question and sends nothing. The answer "without" calls again
    // with `withoutPhone`, which lowers the flag and goes on.
    asksForPhone.value = !form.phone.trim() && !withoutPhone
    if (asksForPhone.value) return false

    const lostPicture = await whenUploaded()
    if (lostPicture) {
      toast(lostPicture)
      return false
    }

    return apiRequest('createComplaint', toNewComplaint(form, query)).catch((error: unknown) => {
      toast(failureText(error, '提交失败，请重试'))
      return false
    })
  }

  const submit = useSubmit<Parameters<typeof send>>({
    // A blank number passes here, because `phoneProblem` accepts it and `send` asks about it.
    check: () => (form.reason.trim() ? phoneProblem(form.phone) : '请选择投诉原因'),
    send,
    doneText: '提交成功',
    leaveAfterMs: 1500,
  })

  return {
    form,
    order,
    asksForPhone,
    checkPhone,
    submit,
    pickOrder: () => leaveFor(ORDER_PICKER_PATH, { type, category: form.reason, source: 'detail' }),
    pickReason: () => leaveFor(CHOOSER_PATH, { type: 'order', entrance: 'orderComplaint' }),
  }
}
