import { reactive, ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { usePageShow } from '@/composables/usePageShow'
import { toast } from '@/platform/feedback'
import { useUserStore } from '@/store/user'
import { sleep } from '@/utils/async'
import { resumePush, stopPush } from './jpushClient'
import { isAndroidPlatform, isPushEnabled, setPushEnabled } from './pushSwitch'

const REFUSAL_MS = 1500

/** Resolves with the reason why it did not work, else with "". */
async function applyChoice(on: boolean) {
  if (!isAndroidPlatform()) return on ? '当前设备不支持消息推送' : ''
  if (on) return (await resumePush(useUserStore().userInfo ?? {})).ok ? '' : '开启推送失败，请稍后重试'
  return (await stopPush()).ok ? '' : '关闭推送失败，请稍后重试'
}

/** The switch moves at once. After a refusal it moves back once the toast has gone. */
export function usePushSwitch() {
  const enabled = ref(isPushEnabled())
  const busy = useBusy()

  async function flip(on: boolean) {
    enabled.value = on
    const refusal = await applyChoice(on)
    if (refusal) {
      toast(refusal, { duration: REFUSAL_MS })
      await sleep(REFUSAL_MS)
    }
    enabled.value = refusal ? !on : on
    setPushEnabled(enabled.value)
  }

  usePageShow(() => (enabled.value = isPushEnabled()))

  return reactive({ enabled, flip: (on: boolean) => busy.run(() => flip(on)) })
}
