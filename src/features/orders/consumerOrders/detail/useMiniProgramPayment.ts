import { onScopeDispose, reactive, ref } from 'vue'
import { launchLiveStreamingMiniProgram } from '@/features/sharing/miniProgram/launch'
import { buildMallOrderPayPath } from '@/features/sharing/miniProgram/paths'
import { DeviceError } from '@/platform/device/DeviceError'
import { toast } from '@/platform/feedback'
import { onAppResume } from '@/platform/page'

/** The mini program takes the payment and reports nothing: the app learns the outcome by reloading when it is back. */
export function useMiniProgramPayment(orderId: string, reload: () => unknown) {
  const active = ref(false)
  let handedOff = false

  async function start() {
    if (active.value) return
    active.value = true
    handedOff = true
    try {
      await launchLiveStreamingMiniProgram(buildMallOrderPayPath(orderId))
    } catch (error) {
      handedOff = false
      if (DeviceError.from(error).cancelled) toast('取消支付')
    } finally {
      active.value = false
    }
  }

  /** The page's show and the app's resume come in either order; the first one reloads. */
  function checkReturn() {
    if (!handedOff) return
    handedOff = false
    active.value = false
    reload()
  }

  onScopeDispose(onAppResume(checkReturn))
  return reactive({ active, start, checkReturn })
}
