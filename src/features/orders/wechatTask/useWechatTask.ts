import { reactive, ref } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { usePageReturn } from '@/composables/usePageShow'
import { ignoreApiError } from '@/utils/failure'

/** Open: WeChat may still carry it out, or has done so and nobody has said it yet. */
type WechatTaskState = 'none' | 'open' | 'asking' | 'settled'

/**
 * What a page has handed over to WeChat. Its user may look into the app first and pay or confirm later, and WeChat reports
 * late or never. So it stays open, and `ask` runs at every return, until either side has settled it. `onSettled` runs when
 * `ask` has found that out.
 */
export function useWechatTask(ask: () => Promise<unknown>, onSettled?: () => unknown) {
  const state = ref<WechatTaskState>('none')
  const latest = useLatest()

  /** What the page learns by another way outdates the question under way. */
  function become(next: WechatTaskState) {
    latest.cancel()
    state.value = next
  }

  async function askAgain() {
    const isLatest = latest.begin()
    state.value = 'asking'
    const isSettled = await ask()
    if (!isLatest()) return
    state.value = isSettled ? 'settled' : 'open'
    if (isSettled) await onSettled?.()
  }

  usePageReturn(() => (state.value === 'open' || state.value === 'asking') && askAgain().catch(ignoreApiError))

  return reactive({ state, become })
}
