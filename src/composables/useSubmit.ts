import { computed, reactive, ref } from 'vue'
import { toast, toastSuccess } from '@/platform/feedback'
import { forgetInput } from '@/platform/leadAway'
import { topPage } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { useBusy } from './useBusy'
import { useLeave } from './useLeave'
import { usePageShow } from './usePageShow'
import { usePageTimer } from './usePageTimer'

export interface SubmitOptions<Args extends unknown[]> {
  /** What fills the form. Nothing is sent while it loads or after it failed, or defaults would replace stored data. */
  source?: { loading: boolean; failed: boolean }
  /** Gives the text that tells the user what is wrong, if anything is. */
  check?: (...args: Args) => string | false | undefined
  /** Sends the form, which is covered meanwhile, and announces the change. A failed request, or the result `false`, leaves the form open. */
  send: (...args: Args) => Promise<unknown>
  doneText?: string
  /** In place of going back. With `false` the page stays, and the form can be sent again. */
  leave?: (() => unknown) | false
  /** How long the toast stands before the page leaves; taps are blocked meanwhile. */
  leaveAfterMs?: number
}

/** Checks a form, sends it once, says so and leaves. Under another page it leaves once it shows again. */
export function useSubmit<Args extends unknown[] = []>(options: SubmitOptions<Args>) {
  const { source, check, send, doneText, leave, leaveAfterMs } = options
  const busy = useBusy()
  const page = useLeave()
  const timers = usePageTimer()
  const done = ref(false)
  let isLeaveOwed = false

  function leavePage() {
    isLeaveOwed = !page.isOnTop()
    return page.now(leave || undefined)
  }

  async function submit(...args: Args) {
    if (source?.loading) return toast('加载中，请稍候')
    if (source?.failed) return toast('加载失败，请重试')
    const problem = check?.(...args)
    if (problem) return toast(problem)
    const sentFrom = topPage()
    if ((await withLoading(() => send(...args))) === false) return

    if (doneText) toastSuccess(doneText, leaveAfterMs ? { mask: true, duration: leaveAfterMs } : {})
    if (leave === false) return
    done.value = true
    forgetInput(sentFrom)
    if (leaveAfterMs) timers.after(leaveAfterMs, leavePage)
    else await leavePage()
  }

  async function run(...args: Args) {
    if (!done.value) await busy.run(() => submit(...args))
  }

  usePageShow(() => isLeaveOwed && leavePage())

  return reactive({ active: computed(() => busy.active), done, run })
}
