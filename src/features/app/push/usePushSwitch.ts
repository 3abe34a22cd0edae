import { reactive, ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { usePageShow } from '@/composables/usePageShow'
import { device } from '@/platform/device'
import { toast } from '@/platform/feedback'
import { offerNotificationSettings } from '@/platform/permissions'
import { useUserStore } from '@/store/user'
import { sleep } from '@/utils/async'
import { resumePush, stopPush } from './jpushClient'
import { isAndroidPlatform, isPushEnabled, setPushEnabled } from './pushSwitch'

const REFUSAL_MS = 1500

/** The user may have refused notifications before, and Android then shows none. */
function switchOn() {
  const permission = device.push.requestPermission()
  if (!resumePush(useUserStore().userInfo ?? {}).ok) return '开启推送失败，请稍后重试'
  void permission.then((granted) => granted || offerNotificationSettings())
  return ''
}

/** Resolves with the reason why it did not work, else with "". */
async function applyChoice(on: boolean) {
  if (!isAndroidPlatform()) return on ? '当前设备不支持消息推送' : ''
  if (on) return switchOn()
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
