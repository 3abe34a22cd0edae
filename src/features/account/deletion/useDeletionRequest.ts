/*
 * Sends the user's request to delete the account, together with a reason, and goes back to the
 * user's own page once it is accepted. The page compares the typed sentence with the required one
 * through `isConfirmed`.
 */
import { computed, reactive, ref, toRef } from 'vue'
import { takeStep } from '@/common/request'
import { settings } from '@/common/settings'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { toast } from '@/platform/feedback'
import { MINE_PATH, reLaunch } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { fetchDeletionStatus } from './deletionStatus'

/**
 * The comparison is exact, so a stray space or another punctuation mark leaves the request
 * unconfirmed.
 */
export const CONFIRMATION_SENTENCE = `我已了解风险并确认注销${settings.appName}账号`

const ACCEPTED = 200

/** Only applies for the deletion: the user stays signed in until the server has approved it. */
export function useDeletionRequest() {
  const sentence = ref('')
  const reason = ref('')
  const busy = useBusy()
  const page = useLeave()

  async function send() {
    const isPending = async () => (await fetchDeletionStatus()) === 'pending'
    // An answer without a code counts as accepted.
    const { code = ACCEPTED } = await withLoading(() => takeStep('destroyUser', { reason: reason.value }, isPending))
    // The code may also come as text: "200" passes, while any other code ends here without leaving
    // the page.
    if (Number(code) !== ACCEPTED) return
    await page.now(() => reLaunch(MINE_PATH))
    toast('提交成功')
  }

  return reactive({
    sentence,
    reason,
    isConfirmed: computed(() => sentence.value === CONFIRMATION_SENTENCE),
    sending: toRef(busy, 'active'),
    submit: () => busy.run(send),
  })
}
